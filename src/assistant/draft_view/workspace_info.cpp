/*
 * Turns the answers about a draft into the texts of its details. workspaceInfoOf() first fills
 * everything from the confirmed replacement, which is always there, and then, if a read answer has
 * come too, puts its more exact facts over them. Missing values become fixed phrases here, so that
 * whoever shows the result needs to know little about gaps. The small functions at the end word
 * single facts and depend on nothing but their arguments.
 */
#include "assistant/draft_view/workspace_info.h"

#include "core/codes.h"
#include "core/json.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// Profiles and hardware have tables of their own, so a key of one kind finds no logo of the other.
constexpr Code<Brand> profileLogos[] = {
    {Brand::grain, "profile_grain"_L1},
    {Brand::veka, "profile_veka"_L1},
};
constexpr Code<Brand> hardwareLogos[] = {
    {Brand::accado, "hardware_accado"_L1},
    {Brand::maco, "hardware_maco"_L1},
    {Brand::futuruss, "hardware_futuruss"_L1},
    {Brand::roto, "hardware_roto"_L1},
    {Brand::winkhaus, "hardware_winkhaus"_L1},
};

const QString fromCoreLater = u"Уточняется Core"_s;

// Gives an empty string if all are empty, so callers end the list with a phrase that is not. Text
// made of spaces counts as filled.
QString firstFilled(std::initializer_list<QString> texts)
{
    const auto* found = std::ranges::find_if(texts, [](const QString& text) { return !text.isEmpty(); });
    return found == texts.end() ? QString() : *found;
}

QString sizeWords(int width, int height)
{
    return u"%1 × %2 мм"_s.arg(width).arg(height);
}

QString readinessWords(const QString& status)
{
    if (status == u"ready")
        return u"Готово"_s;
    // Any status other than these two, an unknown one included, reads as still to be checked.
    return status == u"blocked" ? u"Есть блокеры"_s : u"Требует проверки Core"_s;
}

QString openingsWords(const QList<AiWorkspaceOpening>& openings)
{
    QStringList texts;
    for (const AiWorkspaceOpening& opening : openings)
        texts << openingText(opening);
    return texts.isEmpty() ? u"Нет открывающихся секций"_s : texts.join(u", "_s);
}

void setReadiness(WorkspaceInfo& info, const AiWorkspaceReadiness& readiness)
{
    info.readiness = readinessWords(readiness.status);
    // For a draft with a read answer this runs twice on the same info. Without clearing, the
    // reasons of the confirmation would stay in front of those of the answer.
    info.reasons.clear();
    for (const AiWorkspaceIssue& reason : readiness.reasons)
        info.reasons << reason.message;
}

WorkspaceInfo infoOfConfirmed(const AiWorkspaceReplaceResponse& confirmed)
{
    const AiWorkspaceReplaceSummary& summary = confirmed.summary;
    const QJsonObject hardware = objectOf(confirmed.candidate.configuration, u"hardwareSelection");
    WorkspaceInfo info{.size = sizeWords(summary.widthMm, summary.heightMm),
        .scheme = fromCoreLater,
        .profile = {.text = firstFilled({summary.profileLabel, u"Не выбран"_s}),
            .initials = logoInitials(summary.profileLabel)},
        .glass = firstFilled({summary.glassLabel, u"Не выбран"_s}),
        .hardware = {.text = u"Не выбрана"_s, .initials = logoInitials({})},
        .finish = fromCoreLater,
        .openings = QString::number(summary.openingCount),
        .message = u"Рабочий черновик проверен Core и не сохранён."_s,
        .isHardwareKnown = !textOf(hardware, u"systemCode").trimmed().isEmpty()};
    setReadiness(info, confirmed.readiness);
    return info;
}

} // namespace

// Without an answer, construction and source stay empty, there are no logos, and the openings are
// only a number.
WorkspaceInfo workspaceInfoOf(
    const AiWorkspaceReplaceResponse& confirmed, const std::optional<AiWorkspaceReadResponse>& answer)
{
    WorkspaceInfo info = infoOfConfirmed(confirmed);
    if (!answer)
        return info;
    const AiWorkspaceSummary& summary = answer->summary;
    info.size = sizeWords(summary.widthMm, summary.heightMm);
    info.construction = constructionTypeText(summary.constructionType);
    info.scheme = summary.splitScheme;
    // A label that is absent falls back to the confirmed one. A label that is present but empty
    // does not, and ends as the phrase for nothing chosen.
    const QString profile = summary.profile.label.value_or(confirmed.summary.profileLabel);
    info.profile = {.text = firstFilled({profile, u"Не выбран"_s}),
        .initials = logoInitials(profile),
        .logo = profileLogoFor(summary.profile.logo)};
    info.glass = summary.glass.label.value_or(info.glass);
    info.hardware = {.text = hardwareSelectionText(summary.hardware),
        .initials = logoInitials(summary.hardware.label.value_or(QString())),
        .logo = hardwareLogoFor(summary.hardware.logo)};
    info.finish = summary.finish.label.value_or(fromCoreLater);
    info.openings = openingsWords(summary.openings);
    setReadiness(info, summary.readiness);
    // Both values go into one call of arg(), so a percent sign with a digit in the first is not
    // taken for a place to fill.
    info.source =
        u"Core %1 • %2"_s.arg(answer->provenance.resolvedSchemaVersion, answer->provenance.resolvedBuilderVersion);
    info.message = answer->message;
    // The answer can only add to this: hardware found in the confirmed configuration stays known
    // whatever the status says.
    info.isHardwareKnown = info.isHardwareKnown || summary.hardware.status == u"selected";
    return info;
}

QString constructionTypeText(const QString& type)
{
    if (type == u"fixed")
        return u"Глухая конструкция"_s;
    if (type == u"single_sash")
        return u"Одностворчатая конструкция"_s;
    if (type == u"double_sash")
        return u"Двухстворчатая конструкция"_s;
    if (type == u"triple_sash")
        return u"Трёхстворчатая конструкция"_s;
    return type == u"with_transom" ? u"Конструкция с фрамугой"_s : u"Конструкция Core"_s;
}

QString hardwareSelectionText(const AiWorkspaceCatalogSelection& hardware)
{
    const QString label = hardware.label.value_or(QString()).trimmed(),
                  code = hardware.code.value_or(QString()).trimmed();
    if (label.isEmpty())
        return code.isEmpty() ? u"Не выбрана"_s : code;
    // The code is added only if the label does not name it yet, in whatever case: "Basic k-3" with
    // "K-3" stays as it is, "Basic" with "K-3" becomes "Basic • K-3". An empty code is contained
    // in every label, so no loose dot is left behind.
    return label.contains(code, Qt::CaseInsensitive) ? label : label + u" • "_s + code;
}

QString openingText(const AiWorkspaceOpening& opening)
{
    if (!opening.handleSide)
        return opening.label;
    // Every side that is given and is not "left" reads as right.
    return opening.label + (opening.handleSide == u"left" ? u" (ручка слева)"_s : u" (ручка справа)"_s);
}

QString logoInitials(const QString& name)
{
    QString initials;
    const QStringList words = name.simplified().split(u' ', Qt::SkipEmptyParts);
    // At most two words count, and first() must not be asked for more than there are: "alpha beta
    // gamma" gives "AB", "alpha" gives "A", and a name without words gives the dash.
    for (const QString& word : words.first(std::min<qsizetype>(2, words.size())))
        initials += word.first(1).toUpper();
    return initials.isEmpty() ? u"—"_s : initials;
}

std::optional<Brand> profileLogoFor(const std::optional<AiCatalogLogo>& logo)
{
    return logo ? memberOf(profileLogos, logo->assetKey) : std::nullopt;
}

std::optional<Brand> hardwareLogoFor(const std::optional<AiCatalogLogo>& logo)
{
    return logo ? memberOf(hardwareLogos, logo->assetKey) : std::nullopt;
}
