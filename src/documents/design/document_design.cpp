#include "documents/design/document_design.h"

#include "core/text.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

constexpr std::pair<CompanyDocumentTemplate, QLatin1StringView> templateCodes[] = {
    {CompanyDocumentTemplate::standard, "standard"_L1},
    {CompanyDocumentTemplate::compact, "compact"_L1},
    {CompanyDocumentTemplate::accent, "accent"_L1},
};

constexpr std::pair<QLatin1StringView, DesignText> optionalTexts[] = {
    {"tagline"_L1, &DocumentDesign::tagline},
    {"phone"_L1, &DocumentDesign::phone},
    {"email"_L1, &DocumentDesign::email},
    {"website"_L1, &DocumentDesign::website},
    {"address"_L1, &DocumentDesign::address},
};

} // namespace

QLatin1StringView nameOf(CompanyDocumentTemplate headerTemplate)
{
    return std::ranges::find(templateCodes, headerTemplate, [](const auto& one) { return one.first; })->second;
}

CompanyDocumentTemplate parseCompanyDocumentTemplate(const QJsonValue& code)
{
    const QString text = textOf(code);
    for (const auto& [headerTemplate, name] : templateCodes)
        if (text == name)
            return headerTemplate;
    return CompanyDocumentTemplate::standard;
}

DocumentLogo DocumentLogo::fromJson(const QJsonObject& json)
{
    return {.width = integerOf(json, u"width_px"), .height = integerOf(json, u"height_px")};
}

DocumentTemplateOption DocumentTemplateOption::fromJson(const QJsonObject& json)
{
    return {.headerTemplate = parseCompanyDocumentTemplate(json.value("code"_L1)),
        .name = textOf(json, u"name"),
        .description = textOf(json, u"description")};
}

DocumentDesign parseDocumentDesign(const QJsonObject& json)
{
    DocumentDesign design;
    design.revision = integerOf(json, u"revision");
    design.isDefault = isTrue(json, u"is_default");
    design.headerTemplate = parseCompanyDocumentTemplate(json.value("template_code"_L1));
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
    design.headerTemplate = draft.headerTemplate.value_or(design.headerTemplate);
    design.accentColor = draft.accentColor.value_or(design.accentColor);
    return design;
}

QJsonObject documentDesignPayload(const DocumentDesign& design)
{
    QJsonObject body{{u"template_code"_s, nameOf(design.headerTemplate)},
        {u"company_name"_s, design.companyName.trimmed()}, {u"accent_color"_s, design.accentColor}};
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
