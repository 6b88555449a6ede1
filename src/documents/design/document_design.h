#pragma once

#include "core/json.h"

// How a company's documents look: the server puts it on every offer that is issued from now on.

enum class CompanyDocumentTemplate { standard, compact, accent }; // of the header

QLatin1StringView nameOf(CompanyDocumentTemplate headerTemplate);
CompanyDocumentTemplate parseCompanyDocumentTemplate(const QJsonValue& code);

// The picture itself is fetched separately.
struct DocumentLogo {
    int width = 0; // pixels
    int height = 0;

    static DocumentLogo fromJson(const QJsonObject& json);
    bool operator==(const DocumentLogo&) const = default;
};

// A template as the server describes it to the member.
struct DocumentTemplateOption {
    CompanyDocumentTemplate headerTemplate = CompanyDocumentTemplate::standard;
    QString name;
    QString description;

    static DocumentTemplateOption fromJson(const QJsonObject& json);
    bool operator==(const DocumentTemplateOption&) const = default;
};

struct DocumentDesign {
    int revision = 0;
    bool isDefault = false;
    CompanyDocumentTemplate headerTemplate = CompanyDocumentTemplate::standard;
    QString companyName;
    QString tagline; // this and what follows: empty when it is not printed
    QString phone;
    QString email;
    QString website;
    QString address;
    QString accentColor = QStringLiteral("#2563EB"); // as the server has it, also when nobody offers it any more
    std::optional<DocumentLogo> logo;
    QList<DocumentTemplateOption> templates; // to choose from

    bool operator==(const DocumentDesign&) const = default;
};
using DesignText = QString DocumentDesign::*;

DocumentDesign parseDocumentDesign(const QJsonObject& json); // never fails: what is malformed takes its default

// What a member has changed and not saved yet. Everything else follows the server's record, whoever changes it.
struct DocumentDesignDraft {
    struct Text {
        DesignText place;
        QString typed;
        QString before; // what he has changed
        bool operator==(const Text&) const = default;
    };
    QList<Text> texts;
    std::optional<CompanyDocumentTemplate> headerTemplate;
    std::optional<QString> accentColor;

    bool isEmpty() const { return texts.isEmpty() && !headerTemplate && !accentColor; }
    bool operator==(const DocumentDesignDraft&) const = default;
};
DocumentDesign withDraft(DocumentDesign design, const DocumentDesignDraft& draft);

// What saving and previewing send. A save adds the revision that it replaces.
QJsonObject documentDesignPayload(const DocumentDesign& design);

// What is wrong with an input, or nothing.
QString validateCompanyName(const QString& text);
QString validateDesignEmail(const QString& text);
