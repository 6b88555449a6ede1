#include "documents/design/document_design.h"

#include "core/codes.h"
#include "core/text.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

constexpr Code<CompanyDocumentTemplate> templateCodes[] = {
    {CompanyDocumentTemplate::standard, "standard"_L1},
    {CompanyDocumentTemplate::compact, "compact"_L1},
    {CompanyDocumentTemplate::accent, "accent"_L1},
};
static_assert(isComplete(templateCodes));

constexpr std::pair<QLatin1StringView, DesignText> optionalTexts[] = {
    {"tagline"_L1, &DocumentDesign::tagline},
    {"phone"_L1, &DocumentDesign::phone},
    {"email"_L1, &DocumentDesign::email},
    {"website"_L1, &DocumentDesign::website},
    {"address"_L1, &DocumentDesign::address},
};

} // namespace

CompanyDocumentTemplate parseCompanyDocumentTemplate(const QString& code)
{
    return memberOf(templateCodes, code).value_or(CompanyDocumentTemplate::standard);
}

DocumentLogo DocumentLogo::fromJson(const QJsonObject& json)
{
    return {.width = integerOf(json, u"width_px"), .height = integerOf(json, u"height_px")};
}

DocumentTemplateOption DocumentTemplateOption::fromJson(const QJsonObject& json)
{
    return {.code = textOf(json, u"code"), .name = textOf(json, u"name"), .description = textOf(json, u"description")};
}

DocumentDesign parseDocumentDesign(const QJsonObject& json)
{
    DocumentDesign design;
    design.revision = integerOf(json, u"revision");
    design.isDefault = isTrue(json, u"is_default");
    design.templateCode = textOr(json.value("template_code"_L1), design.templateCode);
    design.companyName = textOf(json, u"company_name");
    for (const auto& [key, place] : optionalTexts)
        design.*place = trimmedTextOf(json, QString(key));
    design.accentColor = textOr(json.value("accent_color"_L1), design.accentColor);
    design.logo = recordOf<DocumentLogo>(json.value("logo"_L1));
    design.templates = recordsOf<DocumentTemplateOption>(listOf(json, u"templates"));
    return design;
}

DocumentDesign withDraft(DocumentDesign design, const DocumentDesignDraft& draft)
{
    for (const DocumentDesignDraft::Text& text : draft.texts)
        design.*text.place = text.typed;
    return design;
}

QJsonObject documentDesignPayload(const DocumentDesign& design)
{
    QJsonObject body{{u"template_code"_s, design.templateCode}, {u"company_name"_s, design.companyName.trimmed()},
        {u"accent_color"_s, design.accentColor}};
    for (const auto& [key, place] : optionalTexts)
        body.insert(key, textOrNull((design.*place).trimmed()));
    return body;
}

QString validateCompanyName(const QString& text)
{
    return isNonBlank(text) ? QString() : u"Укажите название компании"_s;
}

QString validateDesignEmail(const QString& text)
{
    const QString email = text.trimmed();
    const bool hasBlank = std::ranges::any_of(email, [](QChar letter) { return letter.isSpace(); });
    return email.isEmpty() || (email.contains(u'@') && !hasBlank) ? QString() : u"Проверьте email"_s;
}
