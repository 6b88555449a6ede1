/*
 * Takes whole sample answers, damages them in one place at a time and checks which damaged answers
 * readContract still accepts. vary walks an answer and collects the variations, forgiven reads
 * them one after another and keeps the names of those that were not refused, and the test compares
 * these names with a written list of exceptions. A contract that becomes laxer thus shows up as a
 * line too many, and one that becomes stricter as a line too few.
 */
#include "answer_samples.h"
#include "assistant/contracts/chat_requests.h"
#include "assistant/contracts/commercial_requests.h"
#include "assistant/contracts/draft_requests.h"
#include "assistant/contracts/order_action_requests.h"
#include "assistant/contracts/workspace_requests.h"

#include <QRegularExpression>

#include <gtest/gtest.h>

namespace contracts_test {

using namespace Qt::StringLiterals;
namespace samples = answer_samples;

template <typename Answer> bool isRead(const QJsonObject& json)
{
    // Only FormatError counts as a refusal. Any other exception leaves the function and fails the
    // test, so a crash in a reader cannot pass for strictness.
    try {
        readContract<Answer>(json);
        return true;
    } catch (const FormatError&) {
        return false;
    }
}

// The answer with one thing changed, and what that was: "draft.glass_type.label".
struct Variation {
    QString what;
    QJsonObject answer;
};

// Lists and objects become a text, and all else, null included, becomes a list with a text in it.
// A plain text in place of a number would not do, because some numbers are also read from texts.
QJsonValue ofAnotherKind(const QJsonValue& value)
{
    return value.isArray() || value.isObject() ? QJsonValue(u"другое"_s) : QJsonValue(QJsonArray{u"другое"_s});
}

using Rebuild = std::function<QJsonObject(const QJsonValue&)>; // the whole answer around a value

// Appends the variations of value and of what lies inside it. The path is empty for the whole
// answer, which is therefore never replaced itself, only changed within. Each step down wraps
// rebuild once more, so that a variation found deep inside still comes out as a whole answer.
void vary(const QJsonValue& value, const QString& path, const Rebuild& rebuild, QList<Variation>& variations)
{
    // Makes the Rebuild for one place in a list or an object. The inner function copies the
    // container and the outer rebuild, so it does not depend on the variables of this call;
    // mutable lets it write into its own copy. Using it again is harmless, as it overwrites the
    // same place each time.
    const auto around = [&](auto changed, auto place) -> Rebuild {
        return [=](const QJsonValue& inner) mutable {
            changed[place] = inner;
            return rebuild(changed);
        };
    };
    if (!path.isEmpty())
        variations.append({path + u" of another kind"_s, rebuild(ofAnotherKind(value))});
    // The first element stands for the whole list, so the samples need at least one element
    // wherever the elements are to be tested. An empty list is only replaced as a whole.
    if (value.isArray() && !value.toArray().isEmpty())
        vary(value.toArray().first(), path + u"[]"_s, around(value.toArray(), 0), variations);
    if (!value.isObject())
        return;
    const QJsonObject object = value.toObject();
    const QString prefix = path.isEmpty() ? QString() : path + u'.';
    // The key "unknown" is put into every object on the way, not only the outermost: inside draft
    // the variation is called "draft.one key more".
    variations.append({prefix + u"one key more"_s, around(object, u"unknown"_s)(1)});
    for (const QString& key : object.keys()) {
        // A fresh copy for each key, so that exactly one is missing. At the key label of
        // draft.glass_type this gives "draft.glass_type.label dropped", and the next line then
        // varies the label itself.
        QJsonObject without = object;
        without.remove(key);
        variations.append({prefix + key + u" dropped"_s, rebuild(without)});
        vary(object.value(key), prefix + key, around(object, key), variations);
    }
}

// What of the variations was read all the same.
template <typename Answer> QStringList forgiven(const QJsonObject& answer)
{
    // If the untouched answer were refused, all its variations would be too, and an empty result
    // would prove nothing.
    EXPECT_NO_THROW(readContract<Answer>(answer));
    QList<Variation> variations;
    vary(
        answer, {}, [](const QJsonValue& whole) { return whole.toObject(); }, variations);
    QStringList read;
    for (const Variation& variation : variations)
        if (isRead<Answer>(variation.answer))
            read.append(variation.what);
    return read;
}

// Whatever stands there: nobody reads it, or it is read leniently because people's words may be anything.
const QStringList freeInDraft{
    u"ambiguous_fields[].candidates[].details of another kind"_s,
    u"finish_option.details of another kind"_s,
    u"glass_type.details of another kind"_s,
    u"hardware_system.details of another kind"_s,
    u"intent.glass_thickness_mm of another kind"_s,
    u"intent.height_mm of another kind"_s,
    u"intent.width_mm of another kind"_s,
    u"preview.window_config.rootSection.children[].hasMosquitoNet of another kind"_s,
    u"preview.window_config.rootSection.children[].hingeSide of another kind"_s,
    u"preview.window_config.rootSection.hasMosquitoNet of another kind"_s,
    u"preview.window_config.rootSection.hingeSide of another kind"_s,
    u"profile_system.details of another kind"_s,
};

// Holds for hardware prices and material prices alike, as both are read as
// AiWorkspaceReadResponse.
const QStringList freeInRead{
    u"summary.issues[].related_role of another kind"_s,
    u"summary.readiness.reasons[].related_role of another kind"_s,
};

const QStringList freeInChat{
    u"blocks of another kind"_s, // shown as an empty answer
    u"blocks[] of another kind"_s,
    u"blocks[].type dropped"_s, // shown as unsupported
    u"blocks[].type of another kind"_s,
    u"origin.kind dropped"_s,
    u"origin.state.workspace_fingerprint dropped"_s,
    u"provenance of another kind"_s,
    u"provider_status of another kind"_s,
};

// The configuration and its sashes accept unknown keys here, while an unknown key directly in the
// candidate is still refused.
const QStringList freeInReplace{
    u"candidate.configuration.one key more"_s,
    u"candidate.glass_type_id of another kind"_s,
    u"candidate.profile_system_id of another kind"_s,
    u"candidate.sashes[].one key more"_s,
    u"summary.glass_label of another kind"_s,
    u"summary.profile_label of another kind"_s,
};

TEST(Contracts, refuseEachAnswerWithAKeyTooFewOrTooManyOrAValueOfAnotherKind)
{
    // Only what was read is sorted, so the exceptions have to be written in sorted order already.
    // Joined by line breaks, the two lists can be compared line by line when the test fails.
    const auto expect = [](const char* answer, QStringList read, QStringList exceptions) {
        read.sort();
        EXPECT_EQ(read.join(u'\n').toStdString(), exceptions.join(u'\n').toStdString()) << answer;
    };
    // A turn and a resolved choice carry the draft under the key draft, so each exception gets
    // that prefix: "glass_type.details of another kind" becomes "draft.glass_type.details of
    // another kind". The origin is appended last because it sorts after "draft.".
    QStringList freeAroundDraft = freeInDraft;
    freeAroundDraft.replaceInStrings(QRegularExpression(u"^"_s), u"draft."_s);
    freeAroundDraft.append(u"origin.state.workspace_fingerprint dropped"_s);

    expect("draft", forgiven<AiProductDraft>(samples::draft()), freeInDraft);
    expect("turn", forgiven<AiProductTurnResponse>(samples::turn()), freeAroundDraft);
    expect("turn without provider", forgiven<AiProductTurnResponse>(samples::unavailableTurn()),
        {u"provider_status of another kind"_s});
    expect("resolved choice", forgiven<AiResolveContextResponse>(samples::resolvedContext()), freeAroundDraft);
    expect("calculation card", forgiven<AiProductCalculationCard>(samples::calculationCard()), {});
    const QStringList freeInArtifact{u"lines of another kind"_s, u"lines[] of another kind"_s};
    expect("preview", forgiven<AiCommercialArtifact>(samples::previewArtifact()), freeInArtifact);
    expect("issued offer", forgiven<AiCommercialArtifact>(samples::frozenArtifact()), freeInArtifact);
    expect("opened offer", forgiven<AiCommercialArtifactOpenResponse>(samples::openedArtifact()),
        {u"artifact.lines of another kind"_s, u"artifact.lines[] of another kind"_s, u"issues dropped"_s,
            u"message dropped"_s, u"order_detail_route dropped"_s});
    expect("versions of an offer", forgiven<AiCommercialOfferVersions>(samples::offerVersions()),
        {u"items dropped"_s, u"items[].valid_until dropped"_s});
    expect("chat", forgiven<AiChatResponse>(samples::chat()), freeInChat);
    expect("hardware prices", forgiven<AiWorkspaceReadResponse>(samples::hardwarePrices()), freeInRead);
    expect("material prices", forgiven<AiWorkspaceReadResponse>(samples::materialPrices()), freeInRead);
    expect("changed construction", forgiven<AiWorkspaceReplaceResponse>(samples::replacedWorkspace()), freeInReplace);
    expect("prepared addition", forgiven<AiWorkspaceActionPreparation>(samples::preparedAddition()), {});
    expect("added position", forgiven<AiWorkspaceActionResult>(samples::addedPosition()), {});
    expect("eligible orders", forgiven<AiEligibleOrdersPage>(samples::eligibleOrders()), {});
    expect("prepared order", forgiven<AiCreateOrderPreparation>(samples::preparedOrder()),
        {u"order.floor of another kind"_s});
    expect("created order", forgiven<AiCreateOrderResult>(samples::createdOrder()), {});
}

} // namespace contracts_test
