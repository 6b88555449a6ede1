#pragma once

#include "core/json.h"

// How a company's documents look: the server puts it on every offer that is issued from now on.

enum class CompanyDocumentTemplate { standard, compact, accent }; // how its card draws the header

CompanyDocumentTemplate parseCompanyDocumentTemplate(const QString& code); // a newer one is drawn as the standard one

// The picture itself is fetched separately.
struct DocumentLogo {
    int width = 0; // pixels
    int height = 0;

    static DocumentLogo fromJson(const QJsonObject& json);
    bool operator==(const DocumentLogo&) const = default;
};

// A template as the server describes it to the member.
struct DocumentTemplateOption {
    QString code;
    QString name;
    QString description;

    static DocumentTemplateOption fromJson(const QJsonObject& json);
    bool operator==(const DocumentTemplateOption&) const = default;
};

struct DocumentDesign {
    int revision = 0;
    bool isDefault = false;
    QString templateCode = QStringLiteral("standard"); // this and the colour: as the server has them, also when
    QString accentColor = QStringLiteral("#2563EB"); // nobody offers them any more
    QString companyName;
    QString tagline; // this and what follows: empty when it is not printed
    QString phone;
    QString email;
    QString website;
    QString address;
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
    QList<Text> texts; // the template and the colour are among them

    bool isEmpty() const { return texts.isEmpty(); }
    bool operator==(const DocumentDesignDraft&) const = default;
};
DocumentDesign withDraft(DocumentDesign design, const DocumentDesignDraft& draft);

// What saving and previewing send. A save adds the revision that it replaces.
QJsonObject documentDesignPayload(const DocumentDesign& design);

// What is wrong with an input, or nothing.
QString validateCompanyName(const QString& text);
QString validateDesignEmail(const QString& text);
