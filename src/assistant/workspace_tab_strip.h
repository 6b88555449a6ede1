#pragma once

#include "assistant/workspace_tabs.h"

#include <QWidget>

class IconButton;
class SidewaysRow;

// The open tabs, and the way to another draft.
class WorkspaceTabStrip : public QWidget {
    Q_OBJECT

public:
    explicit WorkspaceTabStrip(QWidget* parent = nullptr);

    void refresh(const AiWorkspaceTabs& tabs, bool mayAdd);

signals:
    void selected(const QString& tabId);
    void closed(const QString& tabId);
    void newDraftWanted();

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    class Bubble;

    QList<Bubble*> bubbles_;
    SidewaysRow* row_;
    IconButton* add_;
};
