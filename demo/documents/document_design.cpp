#include "demo/documents/document_design.h"

#include "demo/people/people.h"

#include <QBuffer>
#include <QImage>
#include <QPainter>
#include <QPainterPath>

using namespace Qt::StringLiterals;

namespace {

struct DemoDocumentDesigns {
    QHash<QString, QJsonObject> changed; // by company
};

// A window above the river.
QByteArray sampleLogo()
{
    const QColor teal(0x0F, 0x76, 0x6E);
    QImage image(690, 240, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(QPen(teal, 18, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    painter.drawRoundedRect(QRectF(20, 14, 170, 150), 14, 14);
    painter.drawLine(QPointF(105, 14), QPointF(105, 164));
    for (const int top : {196, 224}) {
        QPainterPath wave(QPointF(14, top));
        for (int left = 14; left < 190; left += 60)
            wave.cubicTo(left + 20, top - 18, left + 40, top + 18, left + 60, top);
        painter.setPen(QPen(top == 196 ? teal : QColor(0x5E, 0xB5, 0xAC), 12, Qt::SolidLine, Qt::RoundCap));
        painter.drawPath(wave);
    }
    QFont font(u"Rivton"_s);
    font.setPixelSize(92);
    font.setWeight(QFont::Bold);
    painter.setFont(font);
    painter.setPen(teal);
    painter.drawText(QPointF(236, 104), u"Окна"_s);
    painter.drawText(QPointF(236, 204), u"Поволжья"_s);
    painter.end();
    QByteArray png;
    QBuffer buffer(&png);
    buffer.open(QIODevice::WriteOnly);
    image.save(&buffer, "PNG");
    return png;
}

} // namespace

QJsonObject defaultDocumentDesignOf(DemoService& service, const QString& companyId)
{
    return {{u"revision"_s, 1}, {u"is_default"_s, true}, {u"template_code"_s, u"standard"_s},
        {u"company_name"_s, service.data<DemoPeople>().companies.value(companyId).value("name"_L1)},
        {u"accent_color"_s, u"#2563EB"_s}};
}

QJsonObject firstDocumentDesignOf(DemoService& service, const QString& companyId)
{
    QJsonObject design = defaultDocumentDesignOf(service, companyId);
    if (textOf(design, u"company_name") != u"Окна Поволжья"_s)
        return design;
    static const QString logo = QString::fromLatin1(sampleLogo().toBase64());
    const QJsonObject own{{u"is_default"_s, false}, {u"tagline"_s, u"Окна и двери, в которых тепло"_s},
        {u"phone"_s, u"+7 846 200-14-70"_s}, {u"email"_s, u"zakaz@okna-povolzhya.example"_s},
        {u"website"_s, u"okna-povolzhya.example"_s}, {u"address"_s, u"Самара, ул. Мичурина, 46"_s},
        {u"accent_color"_s, u"#0F766E"_s}, {u"logo_png"_s, logo}};
    for (auto member = own.begin(); member != own.end(); ++member)
        design.insert(member.key(), *member);
    return design;
}

QJsonObject documentDesignOf(DemoService& service, const QString& companyId)
{
    const auto& changed = service.data<DemoDocumentDesigns>().changed;
    const auto found = changed.constFind(companyId);
    return found == changed.constEnd() ? firstDocumentDesignOf(service, companyId) : *found;
}

void changeDocumentDesign(DemoService& service, const QString& companyId, const QJsonObject& design)
{
    service.data<DemoDocumentDesigns>().changed.insert(companyId, design);
}

DemoPaperDesign paperDesignOf(const QJsonObject& design)
{
    QStringList requisites;
    for (const QStringView key : {u"phone", u"email", u"website", u"address"})
        if (const QString line = trimmedTextOf(design, key); !line.isEmpty())
            requisites.append(line);
    DemoPaperDesign paper{.companyName = trimmedTextOf(design, u"company_name"),
        .tagline = trimmedTextOf(design, u"tagline"),
        .requisites = requisites,
        .layout = textOf(design, u"template_code"),
        .logo = QByteArray::fromBase64(textOf(design, u"logo_png").toLatin1())};
    if (const QColor accent(textOf(design, u"accent_color")); accent.isValid())
        paper.accent = accent;
    return paper;
}
