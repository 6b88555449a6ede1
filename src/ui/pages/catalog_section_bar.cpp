#include "ui/pages/catalog_section_bar.h"

#include "ui/controls/button.h"
#include "ui/controls/segmented_choice.h"
#include "ui/layouts.h"
#include "ui/navigation.h"

#include <QAbstractButton>
#include <QScrollBar>
#include <QTimer>

using namespace Qt::StringLiterals;

namespace {

struct SectionLook {
    CatalogSection section;
    QString route, text, icon;
    QString shortText;
    int buttonWidth;
};

// In the order of the segments.
const QList<SectionLook>& sectionLooks()
{
    using enum CatalogSection;
    static const QList<SectionLook> looks{
        {profileSystems, u"/catalog"_s, u"Профильные системы"_s, u"window"_s, u"Профили"_s, 132},
        {hardware, u"/catalog/hardware"_s, u"Оконная фурнитура"_s, u"settings_input_component"_s, u"Оконная"_s, 132},
        {doorHardware, u"/catalog/door-hardware"_s, u"Дверная фурнитура"_s, u"door_front"_s, u"Дверная"_s, 132},
        {glass, u"/catalog/glass"_s, u"Заполнение"_s, u"crop_portrait"_s, u"Заполнение"_s, 164},
        {decorativeBars, u"/catalog/decorative-bars"_s, u"Шпросы"_s, u"grid_on"_s, u"Шпросы"_s, 148},
        {installationMaterials, u"/catalog/installation-materials"_s, u"Монтажные материалы"_s, u"construction"_s,
            u"Монтажные материалы"_s, 240}};
    return looks;
}

} // namespace

CatalogSectionBar::CatalogSectionBar(Navigation& navigation, CatalogSection current)
    : SidewaysRow(0), current_(current), segments_(buildSegments(navigation)), buttons_(buildButtons(navigation))
{
    row()->addWidget(segments_);
    row()->addWidget(buttons_);
    row()->addStretch(1);
    buttons_->hide();
}

SegmentedChoice* CatalogSectionBar::buildSegments(Navigation& navigation)
{
    QList<Choice> choices;
    for (const SectionLook& look : sectionLooks())
        choices.append({.key = look.route, .text = look.text, .icon = look.icon});
    auto* segments = new SegmentedChoice(choices);
    for (const SectionLook& look : sectionLooks())
        if (look.section == current_)
            segments->setCurrent(look.route);
    // Queued: an arrow key gives the focus to the chosen segment afterwards, which would take it from the new page.
    const auto open = [&navigation](const QString& route) { navigation.goTo(route); };
    connect(segments, &SegmentedChoice::chosen, this, open, Qt::QueuedConnection);
    return segments;
}

QWidget* CatalogSectionBar::buildButtons(Navigation& navigation)
{
    QList<SectionLook> looks = sectionLooks();
    looks.move(4, 1); // the glazing bars, which few would look for behind the edge
    auto* buttons = new QWidget;
    QHBoxLayout* row = rowIn(buttons, 8);
    for (const SectionLook& look : std::as_const(looks)) {
        const bool isCurrent = look.section == current_;
        auto* button = new Button(
            {.text = look.shortText, .icon = look.icon, .kind = isCurrent ? ButtonKind::tonal : ButtonKind::outlined});
        button->setFixedWidth(look.buttonWidth);
        row->addWidget(button);
        if (isCurrent)
            currentButton_ = button;
        else
            connect(button, &Button::clicked, this, [&navigation, route = look.route] { navigation.goTo(route); });
    }
    return buttons;
}

void CatalogSectionBar::resizeEvent(QResizeEvent* event)
{
    SidewaysRow::resizeEvent(event);
    const bool isNarrow = width() < leastWideWidth;
    if (!isNarrow)
        for (QAbstractButton* segment : segments_->findChildren<QAbstractButton*>())
            if (segment->isChecked())
                bringIntoView(segment); // the last ones have no room in a small window
    if (buttons_->isHidden() != isNarrow)
        return;
    segments_->setVisible(!isNarrow);
    buttons_->setVisible(isNarrow);
    if (isNarrow)
        scrollCurrentSectionIntoView();
}

void CatalogSectionBar::scrollCurrentSectionIntoView()
{
    QTimer::singleShot(0, this, [this] { // the buttons have their places then
        row()->invalidate(); // but for a page that is just opening: they still have the width of the segments
        row()->activate();
        const int middle = currentButton_->mapTo(widget(), currentButton_->rect().center()).x();
        horizontalScrollBar()->setValue(middle - viewport()->width() / 2);
    });
}
