#pragma once

#include "demo/people/people.h"

// Orders with something special to see, for tests and for a first look. They are the newest of the sample company and
// belong to manager@rivton.test, but for the one of a colleague.
enum class SampleOrder {
    everyConstruction, // one position of each kind that the drawing knows
    assemblies, // assembled positions of two to five modules, beside single ones
    changedSinceOffer, // offer issued; since then one position changed, one is new and one was removed
    hundredPositions,
    missingPrices,
    expiredOffer,
    badNumbering, // gaps and repeats; the numbers of an issued offer are frozen
    empty, // no positions
    ofColleague,
    readyUndecided, // ready, but nobody said whether it will be installed
    readyForPickup,
    readyForInstallation,
    cancelled,
    archived,
    glazingBars, // a facade: windows of two heights, an assembled one, a slanted one, a door and a panel; two have bars
};
constexpr int sampleOrderCount = int(SampleOrder::glazingBars) + 1;
QString sampleOrderId(SampleOrder order);

struct DemoClient {
    QString id;
    QString name;
    QString phone;
};

// What went to the client, and how everything that is printed was then.
struct DemoOffer {
    QString id;
    int version = 1;
    QDateTime issuedAt;
    QDateTime validUntil;
    double total = 0; // with tax
    QJsonObject terms = {}; // of the order, at that time
    QString termsMode = QStringLiteral("order_terms"); // or those of the offer before: "previous_offer_terms"
    bool isPartial = false; // of chosen positions
    double customerDiscount = 0; // in percent
    QHash<QString, QJsonObject> lines; // by position id
    QList<QJsonObject> groups = {};
    QJsonObject facts = {}; // its discount, its notes
    QJsonObject printOptions = {}; // none: the usual ones
    QString footerText = {};
    QJsonObject design = {}; // of the company's documents; none: its first one
};

struct DemoOrder {
    QString id;
    QString companyId;
    int number = 0;
    int revision = 1;
    QString status;
    QString cancelledIn = QStringLiteral("calculation"); // the stage that a cancelled one had
    QString clientId;
    QString managerId; // a user; empty: nobody is responsible
    QString address;
    QDateTime createdAt;
    QDateTime archivedAt;
    std::optional<SampleOrder> sample = {};

    // Made when somebody first looks at the order; see DemoOrders::open.
    bool isOpened = false;
    QJsonObject facts = {}; // the other members of its summary, as the server keeps them
    QJsonObject terms = {}; // how its prices came about
    QJsonObject nextTerms = {}; // saved since the last offer, whose prices stay until the next one; none: `terms`
    double customerDiscount = 0; // in percent, granted with the last offer
    QList<QJsonObject> items = {};
    QList<QJsonObject> groups = {}; // assembled positions; their modules name the items that they join
    QList<DemoOffer> offers = {}; // the last one is the current one
    QList<QJsonObject> history = {}; // newest first
    QHash<QString, QJsonObject> barDimensions = {}; // pinned in the editor of glazing bars, by "order_item/12"
    QJsonObject statics = {}; // what a member has set for the wind; see staticsSettingsOf

    QString displayNumber() const { return QStringLiteral("ФП-%1").arg(number, 5, 10, QChar(u'0')); } // for people
};

constexpr int mostSampleWindows = 7;
int sampleWindowsOf(const DemoOrder& order); // that are to be installed, 1 to `mostSampleWindows`

// Whether fitters come, as the samples have it before anybody changes them; nothing: nobody has said yet.
std::optional<bool> sampleScenarioOf(const DemoOrder& order);

// The orders of all companies: some 3,000, the same in every run but for their dates, which follow today's.
struct DemoOrders {
    DemoOrders();
    DemoOrder* find(const QString& id); // opened, or nothing
    DemoOrder& open(DemoOrder& order); // gives it what a list of thousands does without

    QList<DemoOrder> orders; // newest first
    QHash<QString, DemoClient> clients;
    QJsonArray systemStatuses;
    QJsonArray substatuses;
};

// What a member may do with an order; all false: he does not see it.
struct DemoOrderRights {
    bool canRead = false;
    bool canEdit = false;
    bool canChangeStatus = false;
    bool canRestore = false;
    bool canReassign = false;
    QString relation;
    bool canDelete = false; // for good, out of the archive
    bool canPrice = false; // terms and offers
};

// Answers the same question for many orders.
class DemoOrderReader {
public:
    DemoOrderReader(DemoService& service, const DemoMember& member);
    DemoOrderRights rightsOf(const DemoOrder& order) const;
    const QString& userId() const { return userId_; }

private:
    DemoOrderRights rightsByRole(const DemoOrder& order) const;

    QString userId_;
    QString companyId_;
    QString role_;
    QString managerMode_; // how far managers see each other's orders
    bool isSupport_ = false;
    bool mayReadInSupport_ = false;
    bool mayManageInSupport_ = false;
    bool mayPrice_ = false;
};

// Its positions as people count them, by number: assembled ones, whose modules carry their `item`, and single ones.
QList<QJsonObject> positionsOf(const DemoOrder& order);

// What happened to it, the newest first.
QJsonArray historyOf(DemoService& service, const DemoOrder& order);

// Each word must stand somewhere in the order. A phone may be typed in one piece.
bool fitsSearch(const DemoOrder& order, const DemoClient& client, const QString& search);

DemoOrder asIssued(DemoOrder order, const DemoOffer& offer); // the order that the offer shows
bool hasChangedSince(const DemoOrder& order, const DemoOffer& offer); // in its positions
// Only these positions. An assembled one is named by its own id or by that of a module.
DemoOrder withPositions(DemoOrder order, const QStringList& ids);

QJsonObject summaryOf(DemoService& service, const DemoMember& reader, DemoOrder& order);
QJsonObject fullOrderOf(DemoService& service, const DemoMember& reader, DemoOrder& order);
void leaveOutPurchasePrices(QJsonObject& order); // for whoever may not see them; calculations have the same members
QJsonObject commercialStateOf(const DemoOrder& order);
QJsonObject offerJson(const DemoOrder& order, const DemoOffer& offer);

void addOrderOperations(DemoService& service);
