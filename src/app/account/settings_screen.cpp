#include "app/account/settings_screen.h"

#include "api/access_rules.h"
#include "api/api_client.h"
#include "api/session_controller.h"
#include "app/account/member_texts.h"
#include "app/account/theme_tile.h"
#include "ui/controls/card.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/lists/list_row.h"
#include "ui/pages/page_bar.h"
#include "ui/pages/scroll_page.h"
#include "ui/pages/shell_menu.h"
#include "ui/theme/theme.h"

using namespace Qt::StringLiterals;

SettingsScreen::SettingsScreen(const Services& services, QWidget* parent) : Page(parent), services_(services)
{
    QVBoxLayout* column = columnIn(this, 0);
    auto* bar = new PageBar(u"Настройки"_s);
    bar->setLeading(buildShellMenuButton());
    column->addWidget(bar);
    auto* page = new ScrollPage({.mostWidth = 760, .gap = 24});
    column->addWidget(page, 1);

    page->content()->addWidget(buildThemes());
    page->content()->addWidget(buildEntries());
    page->content()->addWidget(buildCompany());
    page->content()->addWidget(noteLabel(u"Производственные правила перенесены в раздел «Производство»."_s));
    page->content()->addStretch(1);

    connect(&services_.session, &SessionController::changed, this, &SettingsScreen::refresh);
    connect(&services_.theme, &ThemeController::changed, this, &SettingsScreen::refresh);
    refresh();
}

QWidget* SettingsScreen::buildThemes()
{
    auto* section = new QWidget;
    QVBoxLayout* rows = columnIn(section, 8);
    rows->addWidget(headingLabel(u"Тема оформления"_s));
    auto* themes = new Card({.padding = 0});
    rows->addWidget(themes);
    QHBoxLayout* row = rowIn(themes, 8, {0, 12, 8, 8}); // the first swatch stands over the pictograms below
    for (int index = 0; index < themeNames().size(); ++index) {
        auto* tile = new ThemeTile(index);
        connect(tile, &ThemeTile::clicked, &services_.theme, [this, index] { services_.theme.selectTheme(index); });
        row->addWidget(tile);
        tiles_.append(tile);
    }
    row->addStretch(1);
    return section;
}

QWidget* SettingsScreen::buildEntries()
{
    auto* entries = new Card({.padding = 4});
    QVBoxLayout* rows = columnIn(entries, 0);
    rows->addWidget(
        entry({.title = u"Архив заказов"_s, .detail = u"Отменённые и архивные заказы"_s, .icon = u"archive"_s},
            u"/archive"_s));
    rows->addWidget(
        entry({.title = u"Устройства и сессии"_s, .detail = u"Где выполнен вход в Rivton"_s, .icon = u"devices"_s},
            u"/settings/sessions"_s));
    if (services_.api.clientInfo().platform == "windows"_L1)
        rows->addWidget(entry({.title = u"Версия и обновления"_s,
                                  .detail = u"Проверить и установить Windows-обновление"_s,
                                  .icon = u"system_update"_s},
            u"/settings/version"_s));
    return entries;
}

QWidget* SettingsScreen::buildCompany()
{
    company_ = new QWidget;
    QVBoxLayout* section = columnIn(company_, 8);
    companyName_ = noteLabel({});
    section->addWidget(headingLabel(u"Компания"_s));
    section->addWidget(companyName_);
    auto* entries = new Card({.padding = 4});
    section->addWidget(entries);
    QVBoxLayout* rows = columnIn(entries, 0);
    design_ = setElementKey(entry({.title = u"Оформление документов"_s,
                                      .detail = u"Логотип, реквизиты и макет шапки КП"_s,
                                      .icon = u"description"_s},
                                u"/settings/company/document-design"_s),
        u"settings-company-document-design"_s);
    team_ = entry({.title = u"Команда"_s, .icon = u"manage_accounts"_s}, u"/settings/team"_s);
    rows->addWidget(design_);
    rows->addWidget(team_);
    return company_;
}

ListRow* SettingsScreen::entry(ListRowOptions look, const QString& location)
{
    look.hasChevron = true;
    auto* row = new ListRow(look);
    connect(row, &ListRow::clicked, this, [this, location] { services_.navigation.push(location); });
    return row;
}

void SettingsScreen::refresh()
{
    for (int index = 0; index < tiles_.size(); ++index)
        tiles_[index]->setSelected(index == services_.theme.themeIndex());

    const SessionState& session = services_.session.state();
    const QString company = sessionCompanyName(session);
    company_->setVisible(canManageTeam(session) || canEditDocumentDesign(session));
    companyName_->setText(company);
    companyName_->setVisible(!company.isEmpty());
    design_->setVisible(canEditDocumentDesign(session));
    team_->setVisible(canManageTeam(session));
    team_->set({.title = u"Команда"_s,
        .detail =
            company.isEmpty() ? u"Приглашения, роли и доступы сотрудников"_s : company + u" · приглашения и роли"_s,
        .icon = u"manage_accounts"_s,
        .hasChevron = true});
}
