#pragma once

#include "api/api_client.h"

#include <QWidget>

// What changed in the program. The server keeps the notes and which of them each member has read.
struct UpdateNote {
    struct Item {
        QString title;
        QString detail;
    };
    QString id;
    QString heading; // "Обновление №7"
    QString title; // below it; empty when the title is the heading
    QString summary;
    QList<Item> items;

    static UpdateNote fromJson(const QJsonObject& json);
};

Task<QList<UpdateNote>> fetchUnreadSoftwareUpdates(ApiClient& api);
Task<> markSoftwareUpdateRead(ApiClient& api, QString id);

// Shows what is unread, once it is there, and marks it read when the member has closed it. Failures stay unseen:
// the notes come again at the next start.
Task<> showUnreadUpdateNotes(QWidget& context, ApiClient& api);
