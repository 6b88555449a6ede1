#include "app/shell/navigation_drawer.h"

#include "api/access_rules.h"
#include "app/account/logo.h"
#include "app/account/member_texts.h"
#include "ui/controls/icon_button.h"
#include "ui/dialogs/sheet.h"
#include "ui/display/divider.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/lists/list_row.h"
#include "ui/pages/scroll_page.h"
#include "ui/theme/colors.h"
#include "ui/theme/painting.h"

#include <QPainter>

using namespace Qt::StringLiterals;

namespace {

using Drawer = DialogOf<DrawerAnswer>;

// A section or an action; the section where the member is stands on a tinted ground.
class Entry : public ListRow {
public:
    Entry(const QString& text, const QString& icon, bool isSelected)
        : ListRow({.title = text, .icon = icon}), isSelected_(isSelected)
    {
    }

protected:
    void paintEvent(QPaintEvent* event) override
    {
        if (isSelected_) {
            QPainter painter(this);
            drawBox(painter, rect(), 8, colorsOf(this).rail.indicator);
        }
        ListRow::paintEvent(event);
    }

private:
    bool isSelected_;
};

QWidget* headOf(Drawer* drawer)
{
    auto* head = new QWidget;
    QHBoxLayout* row = rowIn(head, 8, {12, 4, 0, 4});
    row->addWidget(Logo::wordmark(22));
    row->addStretch(1);
    auto* close = new IconButton({.icon = u"close"_s, .hint = u"Закрыть"_s});
    row->addWidget(close);
    QObject::connect(close, &IconButton::clicked, drawer, &Drawer::cancel);
    return head;
}

} // namespace

QFuture<std::optional<DrawerAnswer>> openNavigationDrawer(QWidget& shell, const DrawerContent& content)
{
    auto* drawer = new Drawer({.width = 304, .isTall = true, .hasCross = false});
    auto* page = new ScrollPage({.padding = {8, 8, 8, 12}, .gap = 0});
    drawer->setContent(page);
    QVBoxLayout* column = page->content();
    const auto add = [&](Entry* entry, const QString& key, const DrawerAnswer& answer) {
        QObject::connect(entry, &Entry::clicked, drawer, [drawer, answer] { drawer->closeWith(answer); });
        column->addWidget(setElementKey(entry, key));
        return entry;
    };

    column->addWidget(headOf(drawer));
    column->addWidget(new Divider(4));
    const int selected = selectedDestinationIndex(content.destinations, content.path);
    for (int i = 0; i < content.destinations.size(); ++i) {
        const ShellDestination& one = content.destinations[i];
        add(new Entry(one.label, i == selected ? one.selectedIcon : one.icon, i == selected),
            u"drawer-"_s + one.path.sliced(1), {DrawerChoice::section, i});
    }
    column->addStretch(1);
    column->addWidget(new Divider(4));
    if (hasCompanyContext(content.session))
        add(new Entry(u"Активность"_s, u"history"_s, content.path == "/activity"_L1), u"mobile-activity-button"_s,
            {DrawerChoice::activity});

    column->addWidget(new ListRow({.title = memberDisplayName(content.session),
        .detail = sessionRoleCaption(content.session),
        .icon = u"person"_s,
        .isClickable = false}));
    const bool isIdle = !content.session.isLoading;
    if (content.offersSupportExit)
        add(new Entry(u"Выйти из сервисного режима"_s, u"logout"_s, false), u"mobile-exit-service-mode-menu-item"_s,
            {DrawerChoice::leaveSupportSession})
            ->setEnabled(isIdle);
    add(new Entry(u"Изменить пароль"_s, u"key"_s, false), u"drawer-change-password"_s, {DrawerChoice::changePassword})
        ->setEnabled(isIdle);
    add(new Entry(u"Выйти"_s, u"logout"_s, false), u"drawer-sign-out"_s, {DrawerChoice::signOut})->setEnabled(isIdle);

    column->addWidget(new Divider(4));
    auto* version = new ElidedLabel(content.versionLabel, {.size = 11, .color = &UiColors::secondaryText});
    version->setContentsMargins(12, 4, 12, 0);
    column->addWidget(version);
    return showSheet(shell, drawer, DialogShape::leftSheet);
}
