#include "catalogs/thresholds/threshold_add_rule_menu.h"

#include "catalogs/thresholds/threshold_texts.h"
#include "ui/controls/button.h"
#include "ui/controls/menu.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/overlays/hint.h"

using namespace Qt::StringLiterals;

ThresholdAddRuleMenu::ThresholdAddRuleMenu(const QString& profileSystemId)
    : button_(setElementKey(new Button({.text = {}, .icon = u"add"_s, .kind = ButtonKind::outlined}),
        u"add-aluminum-threshold-rule-"_s + profileSystemId)),
      missing_(new ElidedLabel(
          u"Сначала добавьте в master catalog source-backed вариант соединения порога с конкретной рамой."_s,
          {.color = &UiColors::error, .lines = 0}))
{
    auto* column = columnIn(this, 6);
    column->addWidget(button_, 0, Qt::AlignLeft);
    column->addWidget(missing_);
    connect(button_, &Button::clicked, this, &ThresholdAddRuleMenu::choose);
}

void ThresholdAddRuleMenu::refresh(const ThresholdSettings& settings, const QList<QJsonObject>& variants)
{
    frames_ = availableThresholdFrames(settings, variants);
    const bool hasCatalog = !groupThresholdVariantsByFrame(variants).isEmpty();
    button_->setText(!frames_.isEmpty() ? u"Добавить правило рамы"_s
            : hasCatalog                ? u"Все доступные рамы настроены"_s
                                        : u"В каталоге нет вариантов порога"_s);
    button_->setEnabled(!frames_.isEmpty());
    setHint(button_, frames_.isEmpty() ? QString() : u"Добавить правило для рамы"_s);
    missing_->setVisible(!hasCatalog);
}

Task<> ThresholdAddRuleMenu::choose()
{
    QList<MenuEntry<QString>> entries;
    for (const ThresholdFrame& frame : std::as_const(frames_))
        entries.append({frame.elementId, {.text = thresholdFrameLabel(frame.variants.first())}});
    if (const auto frame = co_await showMenuUnder(*this, *button_, entries))
        emit chosen(*frame);
}
