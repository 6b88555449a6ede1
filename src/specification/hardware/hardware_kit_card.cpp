#include "specification/hardware/hardware_kit_card.h"

#include "core/json.h"
#include "specification/hardware/hardware_kit.h"
#include "ui/controls/expandable_box.h"
#include "ui/controls/note_box.h"
#include "ui/display/busy_ring.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/element_key.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

namespace {

bool isMinorWarning(const QJsonObject& warning)
{
    return textOf(warning, u"severity").toLower() == "info"_L1
        || textOf(warning, u"code") == "hardware_preview_fanlight_support_unconfirmed"_L1;
}

QStringList messagesOf(const QList<QJsonObject>& entries)
{
    QStringList messages;
    for (const QJsonObject& entry : entries)
        messages.append(trimmedTextOf(entry, u"message"));
    messages.removeAll(QString());
    return messages;
}

void showBullets(ElidedLabel* label, const QStringList& lines)
{
    label->setVisible(!lines.isEmpty());
    label->setText(u"• "_s + lines.join(u"\n• "_s));
}

QWidget* articleLine(const KitArticleRow& article)
{
    auto* line = new QWidget;
    auto* row = rowIn(line, 8);
    auto* texts = addColumn(row, 1, 1);
    texts->addWidget(new ElidedLabel(article.name, {.size = 12, .weight = Weight::medium, .lines = 0}));
    texts->addWidget(new ElidedLabel(article.articleCode, {.size = 11, .color = &UiColors::secondaryText}));
    row->addWidget(new ElidedLabel(u"× %1"_s.arg(article.quantity), {.size = 12, .weight = Weight::bold}));
    return line;
}

QString articleCount(qsizetype count)
{
    return u"%1 артикулов"_s.arg(count);
}

} // namespace

HardwareKitCard::HardwareKitCard(QWidget* parent)
    : QWidget(parent), card_(new Card), waiting_(new QWidget), result_(new QWidget), head_(new QWidget),
      waitingText_(new ElidedLabel({}, {.size = 12, .lines = 0})), state_(new NoteBox), mark_(new IconView),
      heading_(new ElidedLabel({}, {.weight = Weight::bold, .lines = 0})), logo_(new Wordmark({}, {58, 30})),
      blockers_(new ElidedLabel({}, {.size = 12, .color = &UiColors::attention, .lines = 0})),
      warnings_(new ElidedLabel({}, {.size = 12, .color = &UiColors::secondaryText, .lines = 0}))
{
    auto* outer = columnIn(this, 0);
    outer->addWidget(state_);
    outer->addWidget(card_);
    auto* column = columnIn(card_, 8);
    column->addWidget(waiting_);
    column->addWidget(result_);
    auto* ring = rowIn(waiting_, 10);
    ring->addWidget(new BusyRing(16));
    ring->addWidget(waitingText_, 1);
    auto* result = columnIn(result_, 8);
    result->addWidget(head_);
    auto* head = rowIn(head_, 8);
    head->addWidget(mark_, 0, Qt::AlignTop);
    head->addWidget(heading_, 1);
    head->addWidget(logo_);
    kit_ = addColumn(result, 6);
    result->addWidget(blockers_);
    result->addWidget(warnings_);
    connect(state_, &NoteBox::pressed, this, &HardwareKitCard::onRetry);
}

void HardwareKitCard::show(const HardwareKitCardModel& model)
{
    if (model == model_)
        return; // the boxes that are open stay as they are
    model_ = model;
    const QString& system = model.systemTitle;
    const bool isNotNeeded = textOf(model.preview, u"status") == "not_applicable"_L1;
    // The last kit stays in sight until the next one comes: nothing jumps while somebody edits.
    const bool hasResult = model.errorText.isEmpty() && !model.preview.isEmpty() && !isNotNeeded;
    waitingText_->setText(u"Подбираем %1 по размерам створки..."_s.arg(system));
    waiting_->setVisible(model.isLoading);
    state_->setVisible(!model.isLoading && !hasResult);
    card_->setVisible(model.isLoading || hasResult);
    result_->setVisible(hasResult);
    head_->setVisible(!model.isLoading);
    card_->setEdge(nullptr);
    if (!model.errorText.isEmpty())
        state_->set({.text = model.errorText,
            .title = system + u" preview временно недоступен"_s,
            .tone = NoteTone::error,
            .buttonText = u"Повторить подбор"_s,
            .isButtonBelow = true});
    else if (isNotNeeded)
        state_->set({.text = u"Для текущей конфигурации фурнитура не применяется."_s,
            .title = system + u" preview не требуется"_s,
            .icon = u"remove_circle_outline"_s});
    else
        state_->set({.text = u"Подбор появится после выбора профиля, заполнения и opening-створки."_s,
            .title = system + u" preview"_s,
            .icon = u"search"_s});
    if (hasResult)
        showResult();
}

void HardwareKitCard::showResult()
{
    const QJsonObject& preview = model_.preview;
    const HardwareKitWords words{model_.sashLabels, model_.hingeCoverFinishLabel};
    QList<QJsonObject> warnings = objectsOf(listOf(preview, u"warnings"));
    warnings.removeIf(isMinorWarning);
    const bool isGood = textOf(preview, u"status") == "ready"_L1 && warnings.isEmpty();
    mark_->setIcon(isGood ? u"check_circle"_s : u"warning_amber"_s);
    mark_->setColor(isGood ? &UiColors::accent : &UiColors::attention);
    heading_->setText(model_.systemTitle + (isGood ? u" подобрана"_s : u" требует проверки"_s));
    card_->setEdge(isGood ? &UiColors::accent : &UiColors::attention);
    logo_->setBrand(model_.brand);
    logo_->setVisible(model_.brand.has_value());
    if (model_.brand)
        setElementKey(logo_, u"constructor-hardware-logo-%1-preview"_s.arg(nameOf(*model_.brand).toLower()));

    showKit(kitSashLines(preview, words), kitSashGroups(preview, words));
    showBullets(blockers_, messagesOf(objectsOf(listOf(preview, u"blockers"))));
    showBullets(warnings_, messagesOf(warnings));
}

void HardwareKitCard::showKit(const QStringList& sashes, const QList<KitSashGroup>& groups)
{
    while (QLayoutItem* old = kit_->takeAt(0)) {
        old->widget()->hide();
        old->widget()->deleteLater();
        delete old;
    }
    for (const QString& sash : sashes)
        kit_->addWidget(new ElidedLabel(sash, {.size = 12, .weight = Weight::bold, .lines = 0}));
    qsizetype count = 0;
    for (const KitSashGroup& group : groups)
        count += group.rows.size();
    if (count == 0)
        return;
    auto* all = new ExpandableBox(u"Состав комплекта "_s + model_.systemTitle, articleCount(count));
    all->body()->setContentsMargins(8, 0, 8, 8);
    all->body()->setSpacing(8);
    for (const KitSashGroup& group : groups) {
        auto* sash = new ExpandableBox(group.sashCaption, articleCount(group.rows.size()));
        for (const KitArticleRow& article : group.rows)
            sash->body()->addWidget(articleLine(article));
        sash->setOpen(openSashes_.contains(group.sashCaption)); // an empty one would not open
        connect(sash, &ExpandableBox::openChanged, this, [this, caption = group.sashCaption](bool isOpen) {
            if (isOpen)
                openSashes_.insert(caption);
            else
                openSashes_.remove(caption);
        });
        all->body()->addWidget(sash);
    }
    all->setOpen(isCompositionOpen_);
    connect(all, &ExpandableBox::openChanged, this, [this](bool isOpen) { isCompositionOpen_ = isOpen; });
    kit_->addWidget(all);
}
