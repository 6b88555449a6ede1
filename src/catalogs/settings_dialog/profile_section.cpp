#include "catalogs/settings_dialog/profile_section.h"

#include "catalogs/settings_dialog/setting_field.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/lists/lazy_rows.h"
#include "ui/pages/load_view.h"

using namespace Qt::StringLiterals;

ProfileSection::ProfileSection(ProfileSettingsState& state, const QString& contentKey)
    : state_(state), rows_(setElementKey(new LazyRows({.padding = {12, 16, 24, 16}}), contentKey)),
      empty_(new StatePanel), view_(new LoadView(rows_, Reload::keepsContent))
{
    columnIn(this, 0)->addWidget(view_);
    auto* above = new QWidget;
    QVBoxLayout* column = columnIn(above, 0, {0, 0, 0, 4});
    content_ = addColumn(column, 16);
    column->addWidget(empty_);
    empty_->hide();
    rows_->setHeader(above);
    connect(view_, &LoadView::retried, this, [this] { repeatLoad(); });
    connect(&state_, &ProfileSettingsState::changed, this, [this] {
        if (isVisible())
            follow();
    });
}

void ProfileSection::showRows(const RowSource& source, const StatePanelOptions& whenEmpty)
{
    empty_->set(whenEmpty);
    empty_->setVisible(source.keys.isEmpty());
    rows_->show(source);
}

void ProfileSection::reveal(const SettingsProblem& problem)
{
    follow();
    if (QWidget* place = placeOf(problem)) {
        rows_->glideTo(place);
        place->setFocus();
    }
}

QWidget* ProfileSection::placeOf(const SettingsProblem& problem)
{
    const auto fields = findChildren<SettingField*>();
    const auto field =
        std::ranges::find_if(fields, [&problem](const SettingField* one) { return one->setting() == problem.setting; });
    return field == fields.end() ? nullptr : *field;
}

void ProfileSection::showLoad(LoadView& view)
{
    view.setErrorLook({.icon = u"error_outline"_s,
        .title = u"Не удалось загрузить элементы"_s,
        .buttonText = u"Повторить"_s,
        .buttonIcon = u"refresh"_s});
    view.show(state_.isLoading(), state_.errorText());
}

void ProfileSection::repeatLoad()
{
    state_.loadProfileSystemProductionSettings();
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
