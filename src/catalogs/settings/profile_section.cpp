/*
 * Wraps one section's controls in a scroll page and that page in a loading view, then keeps both
 * in step with the shared state. A change of the state and the showing of the widget both lead to
 * `follow`, which calls `refresh` and then `showLoad`. A hidden section therefore does no work and
 * catches up when it is shown.
 */
#include "catalogs/settings/profile_section.h"

#include "catalogs/settings/setting_field.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/pages/load_view.h"
#include "ui/pages/scroll_page.h"

using namespace Qt::StringLiterals;

ProfileSection::ProfileSection(ProfileSettingsState& state, const QString& contentKey)
    : state_(state), page_(setElementKey(new ScrollPage({.padding = {12, 8, 24, 16}}), contentKey)),
      view_(new LoadView(page_, Reload::keepsContent))
{
    columnIn(this, 0)->addWidget(view_);
    view_->setErrorLook({.icon = u"error_outline"_s,
        .title = u"Не удалось загрузить элементы"_s,
        .buttonText = u"Повторить"_s,
        .buttonIcon = u"refresh"_s});
    connect(view_, &LoadView::retried, &state_, &ProfileSettingsState::loadProfileSystemProductionSettings);
    connect(&state_, &ProfileSettingsState::changed, this, [this] {
        if (isVisible())
            follow();
    });
}

QVBoxLayout* ProfileSection::content() const
{
    return page_->content();
}

void ProfileSection::addField(QWidget* field)
{
    constexpr int mostWidth = 400;
    field->setMaximumWidth(mostWidth);
    // The field gets 1000 parts of the width to the stretch's 1, so it fills a narrow row; past
    // 400 pixels the stretch takes what is left.
    QHBoxLayout* row = addRow(content(), 0);
    row->addWidget(field, 1000);
    row->addStretch(1);
}

void ProfileSection::scrollTo(QWidget* child)
{
    page_->scrollTo(child);
}

void ProfileSection::reveal(const SettingsProblem& problem)
{
    // Where no field carries the setting, nothing scrolls and the focus stays.
    for (SettingField* field : findChildren<SettingField*>())
        if (field->setting() == problem.setting) {
            scrollTo(field);
            field->editor()->setFocus();
        }
}

void ProfileSection::showLoad(LoadView& view)
{
    view.show(state_.isLoading(), state_.errorText());
}

void ProfileSection::showEvent(QShowEvent* event)
{
    follow();
    QWidget::showEvent(event);
}

void ProfileSection::follow()
{
    refresh();
    showLoad(*view_);
}
