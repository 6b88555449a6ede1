/*
 * Lists the company's own members and the external installers in one dialog. Members come from the
 * caller as a filtered copy, external installers from state_, which loads them and signals its
 * changes. Both paths end in refresh, which draws everything anew from these two sources. A click
 * on an external row or on the add button opens the form, which saves through state_ as well. The
 * dialog answers true through the team button.
 */
#include "installations/settings/installers_panel.h"

#include "installations/settings/external_installer_form.h"
#include "ui/controls/icon_button.h"
#include "ui/controls/note_box.h"
#include "ui/dialogs/toast.h"
#include "ui/display/icon_view.h"
#include "ui/display/picture_view.h"
#include "ui/display/status_chip.h"
#include "ui/layouts.h"
#include "ui/lists/keyed_rows.h"
#include "ui/lists/list_row.h"
#include "ui/pages/load_view.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

QString installerInitials(const QString& name)
{
    // A word starts at the beginning or after a space; signs before its first letter are skipped,
    // so "Иван (Петров)" gives "ИП". A hyphen starts no new word. Without the Unicode option \w
    // would not match Cyrillic letters.
    static const QRegularExpression wordStart(
        u"(?:^|\\s)[^\\s\\w]*(\\w)"_s, QRegularExpression::UseUnicodePropertiesOption);
    QString initials;
    for (const auto& word : wordStart.globalMatch(name)) // the "В" of «Высота»
        if (initials.size() < 2)
            initials += word.captured(1).toUpper();
    // An empty name, or one like "—", has no letter to take and gets "М", so the avatar is not
    // left blank.
    return initials.isEmpty() ? u"М"_s : initials;
}

namespace {

constexpr int avatarSize = 36;

class InstallerRow : public ListRow {
public:
    InstallerRow() : avatar_(new PictureView({.size = {avatarSize, avatarSize}, .radius = avatarSize / 2}))
    {
        addLeading(avatar_);
    }

protected:
    // With a phone the detail is the phone and the short kind, as in "… · внешний"; without one
    // the longer kind stands alone.
    void showPerson(const InstallationAssignee& person, const QString& kind, const QString& kindAfterPhone, bool opens)
    {
        avatar_->setInitials(installerInitials(person.name));
        set({.title = person.name,
            .detail = person.phone.isEmpty() ? kind : person.phone + u" · "_s + kindAfterPhone,
            .isClickable = opens});
    }

private:
    PictureView* avatar_;
};

class MemberRow : public InstallerRow {
public:
    MemberRow() { addTrailing(new IconView(u"verified_user"_s, 20, &UiColors::main)); }
    void refresh(const InstallationAssignee& member)
    {
        showPerson(member, u"Пользователь системы"_s, u"пользователь"_s, false);
    }
};

class ExternalInstallerRow : public InstallerRow {
public:
    ExternalInstallerRow() : state_(new StatusChip) { addTrailing(state_); }
    void refresh(const InstallationAssignee& installer, bool canEdit)
    {
        // The right to edit reaches the row as isClickable; the click handler connected in refresh
        // does not ask for it again.
        showPerson(installer, u"Внешний исполнитель"_s, u"внешний"_s, canEdit);
        state_->set(installer.isActive ? StatusChipOptions{.text = u"Активен"_s, .color = 0x4CAF50}
                                       : StatusChipOptions{.text = u"Выключен"_s, .color = 0x9E9E9E});
    }

private:
    StatusChip* state_;
};

} // namespace

InstallersPanel::InstallersPanel(
    ApiClient& api, const QList<InstallationAssignee>& assignees, InstallersPanelRights rights)
    : DialogOf({.title = u"Монтажники"_s, .width = 520, .sheetShare = 72, .isTall = true, .mostHeight = 560}),
      state_(api), rights_(rights), rows_(new KeyedRows({.gap = 1, .hasDividers = true})), failure_(new NoteBox)
{
    buildHeader();
    auto* list = new QWidget;
    QVBoxLayout* column = columnIn(list, 8);
    column->addWidget(rows_);
    column->addWidget(failure_);
    column->addStretch(1);
    view_ = new LoadView(list);
    view_->setEmpty({.icon = u"engineering"_s, .text = u"Назначенные монтажники не найдены"_s});
    body()->addWidget(view_, 1);

    // Both connections are made before the load starts, so no change it signals is missed. The
    // view and the note exist by now, which refresh relies on.
    connect(failure_, &NoteBox::pressed, &state_, &ExternalInstallersState::loadExternalInstallers);
    connect(&state_, &ExternalInstallersState::changed, this, &InstallersPanel::refresh);
    state_.loadExternalInstallers();
    showMembers(assignees);
}

void InstallersPanel::showMembers(const QList<InstallationAssignee>& assignees)
{
    members_ = assignees;
    // The caller's list may hold other kinds too. External installers are drawn from state_, so
    // one left in here would be listed a second time.
    members_.removeIf([](const InstallationAssignee& one) { return one.kind != "member"_L1; });
    refresh();
}

void InstallersPanel::buildHeader()
{
    if (rights_.canEditExternal) {
        auto* add = new IconButton({.icon = u"person_add"_s, .hint = u"Добавить внешнего монтажника"_s});
        header()->addWidget(add);
        connect(add, &IconButton::clicked, this, [this] { saveExternalInstaller({}); });
    }
    if (rights_.canManageTeam) {
        auto* team = new Button({.text = u"Команда"_s, .icon = u"manage_accounts"_s, .kind = ButtonKind::text});
        header()->addWidget(team);
        connect(team, &Button::clicked, this, [this] { closeWith(true); });
    }
}

void InstallersPanel::refresh()
{
    const auto member = rowsOf(
        members_, &InstallationAssignee::id, [](const InstallationAssignee&) { return new MemberRow; },
        [](MemberRow* row, const InstallationAssignee& person) { row->refresh(person); });
    QList<InstallationAssignee> installers;
    for (const QJsonObject& installer : state_.installers())
        installers.append(parseAssignee(installer));
    // Both groups share one set of keys. The prefix keeps a member and an external installer with
    // the same id, say "7", from being taken for one row.
    const auto external = rowsOf(
        installers, [](const InstallationAssignee& installer) { return u"external-"_s + installer.id; },
        [this](const InstallationAssignee& installer) {
            auto* row = new ExternalInstallerRow;
            // The id is copied, since the local list of installers is gone when the click comes.
            connect(row, &ListRow::clicked, this, [this, id = installer.id] { saveExternalInstaller(id); });
            return row;
        },
        [this](ExternalInstallerRow* row, const InstallationAssignee& installer) {
            row->refresh(installer, rights_.canEditExternal);
        });
    rows_->show(joined({member, external}));

    const QString& error = state_.errorText();
    failure_->set({.text = u"Не удалось загрузить внешних монтажников: "_s + error,
        .tone = NoteTone::attention,
        .buttonText = u"Повторить"_s});
    failure_->setVisible(!error.isEmpty());
    // The error place stays empty on purpose: when external installers fail to load, the members
    // remain visible and failure_ tells the rest. The empty text needs both lists empty and no
    // error, so a failure is not shown as "none found".
    view_->show(state_.isLoading(), {}, error.isEmpty() && members_.isEmpty() && installers.isEmpty());
}

// The id is taken by value because it is read again after co_await, when a reference to the
// caller's string could be dead.
Task<> InstallersPanel::saveExternalInstaller(QString id)
{
    // Stays an empty object for a new installer. The check for an empty id keeps a record whose
    // own id reads as empty from being opened in its place.
    QJsonObject installer;
    for (const QJsonObject& one : state_.installers())
        if (!id.isEmpty() && textOf(one, u"id") == id)
            installer = one;
    const auto saved = co_await openDialog(*this, new ExternalInstallerForm(installer, state_.savingOf(id)));
    if (saved)
        showTopToast(*this, id.isEmpty() ? u"Внешний монтажник добавлен"_s : u"Внешний монтажник обновлён"_s,
            {.type = TopToastType::success});
}
