#pragma once

#include "core/task.h"

#include <QString>

class QWidget;

struct InviteLinkTexts {
    QString title = QStringLiteral("Приглашение создано");
    QString subject = {}; // whose link it is
    QString withLink; // above the link
    QString withoutLink = {}; // when there is none
    QString linkKey;
};

// Shows a one-time link until somebody closes it. There is no other copy: until it is copied, every way out asks
// first. The link may be empty.
Task<> showInviteLink(QWidget& opener, QString link, InviteLinkTexts texts);
