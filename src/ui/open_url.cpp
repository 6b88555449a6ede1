/*
 * Hands the URL to Qt's desktop services and returns their answer.
 */
#include "ui/open_url.h"

#include <QDesktopServices>
#include <QUrl>

bool openUrlExternally(const QUrl& url)
{
    return QDesktopServices::openUrl(url);
}
