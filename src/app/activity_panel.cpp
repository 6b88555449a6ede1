#include "app/activity_panel.h"

#include "ui/navigation.h"
#include "ui/sheet.h"
#include "ui/state_panel.h"

using namespace Qt::StringLiterals;

void openActivityPanel(QWidget& shell, const Services& services)
{
    auto* panel = new DialogOf<bool>({.title = u"Активность"_s, .width = 420, .isTall = true});
    auto* journal = new StatePanel({.icon = u"history"_s,
        .title = u"Журнал готовится"_s,
        .text = u"Здесь будет видно, кто, когда и что изменил."_s,
        .buttonText = u"Открыть весь журнал"_s});
    panel->setContent(journal);
    QObject::connect(journal, &StatePanel::pressed, &shell, [panel, &navigation = services.navigation] {
        closeDialog(panel);
        navigation.push(u"/activity"_s);
    });
    showSheet(shell, panel);
}
