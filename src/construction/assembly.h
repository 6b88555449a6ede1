#pragma once

#include "construction/construction.h"

#include <QSet>

// An assembled position: one order position made of several windows or doors that connector profiles join side by
// side or one above the other.

// Where the end of a connector stops: at the frame, or at the outer edge of the extenders on that side.
enum class AssemblyPortPolicy { frameEdge, mountingEdge };

QString labelOf(AssemblyPortPolicy policy);

struct AssemblyModule {
    QString id;
    QString orderItemId; // empty until the module is saved
    std::optional<int> positionNumber;
    int moduleIndex = 1; // connectors refer to it
    double x = 0; // mm, the frame's top-left corner, y downwards
    double y = 0;
    double width = 0; // mm, the frame's size
    double height = 0;
    Construction construction;
    QString profileSystemId;
    QString glassTypeId;
    QString copiedFrom; // the id of the module that it was made from, for the editor alone
    QJsonObject item; // the position as the server stores it; empty until the module is saved
    bool isReady = false;
    QString status = QStringLiteral("draft");

    static AssemblyModule fromJson(const QJsonObject& json, int place); // `place` stands in for a missing index
    QJsonObject toJson() const;
    bool operator==(const AssemblyModule&) const = default;
};

// The connector that has to be chosen again for other frames: the same one is offered first. For frames of another
// colour alone it keeps its element, and joins them again when they have their colour back. Only a memory of the
// editor, so it is neither stored nor compared.
struct ConnectorSetAside {
    QString name;
    QString elementId;
    std::optional<int> jointGapMm;

    bool operator==(const ConnectorSetAside&) const { return true; }
};

struct AssemblyConnection {
    int fromModuleIndex = 0;
    int toModuleIndex = 0;
    QString side = QStringLiteral("right"); // of the `from` module, on which the other stands: "right", "left", "top"
    int lengthMm = 0; // along the joined frames; placing the modules sets it
    QString profileSystemElementId; // empty until a connector is chosen
    std::optional<int> jointGapMm; // between the frames
    QString connectorName;
    QString finishMode = QStringLiteral("white"); // or "matching_frame"
    AssemblyPortPolicy startPolicy = AssemblyPortPolicy::mountingEdge; // its left or upper end
    AssemblyPortPolicy endPolicy = AssemblyPortPolicy::mountingEdge;
    QJsonObject item; // as the server stores it; empty until then
    ConnectorSetAside setAside;

    static AssemblyConnection fromJson(const QJsonObject& json);
    QJsonObject toJson() const;
    void forgetProfile(); // it has to be chosen again
    bool operator==(const AssemblyConnection&) const = default;
};

inline const QString usualAssemblyName = QStringLiteral("Сборная позиция"); // while nobody gives it one

struct AssemblyGroup {
    int quantity = 1;
    QString name;
    QList<AssemblyModule> modules; // by index
    QList<AssemblyConnection> connections;
    bool isLegacy = false; // stored under the old scheme: every connector must be chosen again

    // With the modules in their places. Throws FormatError; nothing is returned in part.
    static AssemblyGroup fromJson(const QJsonObject& json);
    QJsonObject toJson(bool isComplete, const QString& previewDataUrl) const; // what saving sends
};

// By which people tell the modules apart: the numbers of their positions or, where two are the same or one is new,
// their places in the whole. `modules` are these or the views of them.
template <typename Module> int shownModuleNumber(const QList<Module>& modules, const Module& module)
{
    QSet<int> numbers;
    for (const Module& one : modules)
        if (one.positionNumber)
            numbers.insert(*one.positionNumber);
    return numbers.size() == modules.size() ? *module.positionNumber : module.moduleIndex;
}

QString newAssemblyModuleId(); // "[#0a1f3]", until the server gives one

// Puts every module where its connectors hold it, the whole starting at 0, 0. Call it after each change of either list.
void placeAssemblyModules(QList<AssemblyModule>& modules, QList<AssemblyConnection>& connections);

// How far two modules touch where they are joined, without extenders.
double joinedLengthMm(const AssemblyModule& from, const AssemblyModule& to, const QString& side);

// What nobody can build, by the numbers of the modules: those that lie on one another, since only connectors hold them,
// and connectors without a straight side to stand on.
QStringList assemblyFaults(const QList<AssemblyModule>& modules, const QList<AssemblyConnection>& connections);

// The index of the module on which all others hang. There must be one.
int assemblyRootModuleIndex(const QList<AssemblyModule>& modules, const QList<AssemblyConnection>& connections);

struct AssemblySize {
    int widthMm = 0;
    int heightMm = 0;
};
AssemblySize assemblyOverallSize(const QList<AssemblyModule>& modules); // with the extenders
