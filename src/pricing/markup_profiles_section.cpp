#include "pricing/markup_profiles_section.h"

#include "pricing/markup_profile_editor.h"
#include "pricing/markup_profile_row.h"
#include "pricing/markup_rules.h"
#include "pricing/new_markup_profile_dialog.h"
#include "ui/controls/menu.h"
#include "ui/controls/section_card.h"
#include "ui/dialogs/questions.h"
#include "ui/display/elided_label.h"
#include "ui/layouts.h"
#include "ui/lists/keyed_rows.h"

#include <QScrollArea>

using namespace Qt::StringLiterals;

static HelpButton* profilesHelp()
{
    auto* help = new HelpButton(u"Профиль наценок"_s,
        u"Профиль наценок — это шаблон для разных типов клиентов или сделок. Внутри профиля настраиваются общая "
        "наценка и правила по группам: профили, армирование, стеклопакеты и фурнитура. После применения значения "
        "профиля копируются в условия текущего заказа и указываются в составе цены. Последующие изменения профиля не "
        "меняют сохранённую копию в заказе автоматически. Изменение правил в разделе «Финансы» не запускает массовый "
        "пересчёт заказов и не меняет выданные КП. Если профиль ещё не выбран, система выбирает единственный доступный "
        "профиль автоматически. Если профилей несколько, используется последний профиль менеджера; без истории текущие "
        "условия сохраняются до ручного выбора."_s);
    help->setHint(u"Как работает профиль наценок"_s);
    return help;
}

MarkupProfilesSection::MarkupProfilesSection(MarkupProfilesState& state, QWidget* parent)
    : QWidget(parent), state_(state),
      add_(new IconButton({.icon = u"add_circle_outline"_s, .hint = u"Создать профиль наценок"_s, .size = 32})),
      empty_(noteLabel(u"Профилей пока нет. Новый получит наценки этого заказа."_s)),
      error_(new ElidedLabel({}, {.size = 13, .color = &UiColors::error, .lines = 0})),
      retry_(new Button({.text = u"Повторить"_s, .height = 32}))
{
    auto* buttons = new QWidget;
    QHBoxLayout* head = rowIn(buttons, 4, {0, 0, 4, 0}); // the last one stands above the menus of the rows
    head->addWidget(profilesHelp());
    head->addWidget(add_);
    auto* card = new SectionCard(u"Профиль наценок"_s, buttons);
    card->setEdge(nullptr); // that of the other cards of the dialog
    columnIn(this, 0)->addWidget(card);
    for (auto [group, title] :
        {std::pair(&unlisted_, u"Применён к заказу"_s), std::pair(&shared_, u"Общие"_s), std::pair(&own_, u"Мои"_s)}) {
        *group = {new ElidedLabel(title, {.size = 12, .weight = Weight::bold}), new KeyedRows({.gap = 6})};
        card->body()->addWidget(group->title);
        card->body()->addWidget(group->rows);
    }
    card->body()->addWidget(empty_);
    QHBoxLayout* failure = addRow(card->body(), 12);
    failure->addWidget(error_, 1);
    failure->addWidget(retry_);

    connect(add_, &IconButton::clicked, this, &MarkupProfilesSection::createMarkupProfile);
    connect(retry_, &Button::clicked, &state_, &MarkupProfilesState::load);
}

void MarkupProfilesSection::refresh()
{
    const bool isFree = !state_.isBusy() && !state_.isLoading();
    QList<QJsonObject> unlisted{state_.unlistedProfile()}, shared, own;
    unlisted.removeAll(QJsonObject());
    for (const QJsonObject& profile : state_.profiles())
        (textOf(profile, u"scope") == "shared"_L1 ? shared : own) << profile;
    showGroup(unlisted_, unlisted);
    showGroup(shared_, shared);
    showGroup(own_, own);
    for (QWidget* part : std::initializer_list<QWidget*>{unlisted_.rows, shared_.rows, own_.rows, retry_})
        part->setEnabled(isFree);
    add_->setEnabled(isFree && state_.isLoaded() && state_.hasProduction());
    empty_->setVisible(state_.isLoaded() && state_.hasProduction() && state_.profiles().isEmpty());
    const bool isNewError = std::exchange(told_, state_.errorText()) != state_.errorText();
    if (!form_)
        error_->setText(state_.errorText());
    else if (isNewError) // else it keeps what it says by itself
        form_->setError(state_.errorText());
    error_->setVisible(!error_->text().isEmpty());
    retry_->setVisible(!state_.isLoaded());
    if (state_.isLoaded())
        followChoice();
}

// A new profile is chosen at once and may stand below the edge.
void MarkupProfilesSection::followChoice()
{
    const QString id = state_.chosenId();
    const std::optional<QString> before = std::exchange(chosen_, id);
    QWidget* row = own_.rows->row(id) ? own_.rows->row(id) : shared_.rows->row(id);
    if (!before || before == id || !row)
        return;
    QTimer::singleShot(0, row, [row] { // it has no place yet
        for (QWidget* outer = row->parentWidget(); outer; outer = outer->parentWidget())
            if (auto* area = qobject_cast<QScrollArea*>(outer))
                area->ensureWidgetVisible(row);
    });
}

static QString profileDetail(const QJsonObject& profile)
{
    if (!profile.contains("scope"_L1))
        return u"Удалён или личный профиль другого сотрудника"_s;
    const QJsonValue base = objectOf(profile, u"markup_terms").value("default_markup_percent"_L1);
    return profileScopeLabel(textOf(profile, u"scope")) + u" · "_s + formatMarkupPercent(base) + u'%';
}

void MarkupProfilesSection::showGroup(const Group& group, const QList<QJsonObject>& profiles)
{
    const auto idOf = [](const QJsonObject& profile) { return textOf(profile, u"id"); };
    group.rows->show(rowsOf(
        profiles, idOf, [&](const QJsonObject& profile) { return makeRow(idOf(profile)); },
        [&](MarkupProfileRow* row, const QJsonObject& profile) {
            const bool isChosen = idOf(profile) == state_.chosenId();
            QString detail = profileDetail(profile);
            if (isChosen && state_.hasOlderMarkups())
                detail += u" · в заказе прежние наценки. Нажмите, чтобы применить новые"_s;
            row->refresh(profile, detail, isChosen);
        }));
    for (QWidget* part : std::initializer_list<QWidget*>{group.title, group.rows})
        part->setVisible(!profiles.isEmpty());
}

MarkupProfileRow* MarkupProfilesSection::makeRow(const QString& id)
{
    enum class Action { settings, remove };
    auto* row = new MarkupProfileRow;
    connect(row, &MarkupProfileRow::clicked, this, [this, id] { state_.chooseMarkupProfile(id); });
    offerMenu<Action>(
        *this, row, row->menu(),
        [this, id]() -> QList<MenuEntry<Action>> {
            if (!isTrue(state_.profile(id), u"can_edit"))
                return {};
            return {{Action::settings, {.text = u"Настроить профиль"_s, .icon = u"tune"_s}}, {{}, PopupRow::divider()},
                {Action::remove, {.text = u"Удалить"_s, .icon = u"delete_outline"_s, .isDestructive = true}}};
        },
        [this, id](Action action) {
            if (action == Action::settings)
                editMarkupProfile(id);
            else
                confirmDeleteMarkupProfile(id);
        });
    return row;
}

template <typename Value> Task<> MarkupProfilesSection::showForm(DialogOf<Value>* form)
{
    form_ = form;
    co_await openDialog(*this, form);
    form_ = nullptr;
    state_.forgetError();
}

void MarkupProfilesSection::createMarkupProfile()
{
    showForm(new NewMarkupProfileDialog(
        state_.mayCreateShared(), {[this, creation = state_.newMarkupProfile()](NewMarkupProfile wanted) {
            return state_.createMarkupProfile(creation, std::move(wanted));
        }}));
}

void MarkupProfilesSection::editMarkupProfile(const QString& id)
{
    const QJsonObject profile = state_.profile(id);
    if (!profile.value("markup_terms"_L1).isObject())
        return;
    const MarkupProfileForm shown = MarkupProfileForm::of(profile);
    showForm(new MarkupProfileEditor(shown,
        {.send = [=, this](MarkupProfileForm form) { return state_.saveEditedMarkupProfile(id, shown, form); },
            .colleaguesText = [this](const MarkupProfileForm&) { return state_.colleaguesText(); }}));
}

Task<> MarkupProfilesSection::confirmDeleteMarkupProfile(QString id)
{
    const QString name = trimmedOrNull(state_.profile(id), u"name").value_or(u"профиль"_s);
    if (co_await confirmDialog(*this,
            {.title = u"Удалить профиль?"_s,
                .text = u"Профиль «"_s + name + u"» будет скрыт из списка."_s,
                .confirmText = u"Удалить"_s,
                .isDestructive = true}))
        co_await state_.deleteMarkupProfile(id);
}
