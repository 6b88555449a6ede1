#pragma once

#include <QJsonArray>
#include <QJsonObject>

// The parts of the chat's answers.

struct DemoPrompt {
    QString id;
    QString label;
    QString text; // what is said when it is pressed
};

QJsonObject chatBlock(const QString& type, QJsonObject members);
QJsonObject chatText(const QString& text, const QString& kind = QStringLiteral("explanation"));
QJsonObject chatPrompts(const QList<DemoPrompt>& prompts);
