#pragma once

#include <QHash>
#include <QJsonObject>
#include <QList>
#include <QString>
#include <QStringList>

// Taking a hardware system into service: what a production decides about it before windows are built with it.
//
// A maker is a table of texts and three pure functions. It knows no widget and no request: the dialog shows what
// `sections` answers, passes each choice to `decided`, and sends `body`. To add one, write "<maker>_maker.cpp" with its
// `const HardwareMaker`, and name that at the end of this file and in the list of commissioning.cpp.
// winkhaus_maker.cpp is the shortest example.

struct Commissioning {
    QJsonObject onboarding; // the server's, as it came; a new price list replaces it
    // Only what the member chose, over whatever the server sends:
    QJsonObject changes = {}; // by the server's keys
    QHash<QString, QString> articles = {}; // by the key of their slot
};

struct DecisionOption {
    QString code; // also that of an article
    QString text;
    // How an article differs from the others of its slot. With any of these it gets a card below the field.
    QStringList details = {};
    QStringList dependencies = {}; // what has to come with it
    QString availability = {}; // why it may be hard to get
};

enum class RowKind {
    choice, // a drop-down, disabled without options. A value that is none of them shows nothing
    number, // whole millimetres
    tick, // its value is "true" or empty
    automatic, // a card: the only article of a slot, which needs no choice
    blocked // a card: a slot for which there is no article
};
enum class RowPlace { wholeLine, leftHalf, rightHalf }; // halves stand one below the other where it is narrow

// One decision as it reads now.
struct OnboardingRow {
    RowKind kind = RowKind::choice;
    QString key; // what `decided` gets. Two slots with the same one share their choice
    QString elementKey = {}; // the fixed name of its field or card; as `key` when it is left out
    RowPlace place = RowPlace::wholeLine;
    QString heading = {}; // above it; before the two halves of a line
    QString label = {};
    QString help = {}; // why, or for what
    QString value = {};
    QList<DecisionOption> options = {};
    QString statement = {}; // of a card: its bold line
    QString note = {}; // last, muted; of a blocked card the reason
};

struct OnboardingSection {
    QString key; // stays the same while sections come and go
    QString title;
    QString description; // below the dialog's title, and in the menu
    QString icon;
    QString heading; // opens the content
    QString note = {}; // below the heading
    QList<OnboardingRow> rows = {};
    bool needsAttention = false;
};

struct HardwareMaker {
    QString systemCode;
    QString name; // "Roto NX"
    QString shortName; // "Roto"
    QString title; // of the dialog
    QString saveText; // on its last button
    QString savedText;
    QString failedText; // the reason follows
    QString failedLoadText = {}; // likewise
    QString priceListGap = {}; // why a price list cannot limit the choice yet; empty: it can
    QString readinessText = {}; // describes the section with the maker's branches; empty: there is none
    // Those after the price list and the branches.
    QList<OnboardingSection> (*sections)(const Commissioning&);
    // `value` is the code of an option, digits, or that of a tick.
    Commissioning (*decided)(Commissioning, const QString& rowKey, const QString& value);
    QJsonObject (*body)(const Commissioning&); // what is saved
};

const HardwareMaker& makerOf(const QString& systemCode); // ACCADO for every code that has no maker of its own

// For makers: what stands for a key now, the member's choice or the server's value.
QJsonValue decisionOf(const Commissioning& commissioning, const QString& key);
// The code when it is one of the options, else the fallback.
QString allowedValueOr(const QJsonValue& code, const QList<DecisionOption>& options, const QString& fallback = {});

extern const HardwareMaker accadoMaker;
extern const HardwareMaker futurussMaker;
extern const HardwareMaker macoMaker;
extern const HardwareMaker rotoMaker;
extern const HardwareMaker winkhausMaker;
