/*
 * Holds the name of the companion program and shows a warning toast with the address to open by
 * hand.
 */
#include "catalogs/profiles/companion_tool.h"

#include "ui/dialogs/toast.h"

using namespace Qt::StringLiterals;

const QString companionToolName = u"Rivton Каталог"_s;

void showCompanionToolNotice(const QWidget& screen)
{
    showTopToast(screen, u"Откройте вручную: http://localhost:8010"_s, {.type = TopToastType::warning});
}
