#pragma once

#include <QWidget>

class ElidedLabel;
class InfoRow;
class LogoInfoRow;
struct WorkspaceInfo;

// What Core has confirmed of a draft, a row for each fact.
class WorkspaceInfoRows : public QWidget {
    Q_OBJECT

public:
    explicit WorkspaceInfoRows(QWidget* parent = nullptr);

    void show(const WorkspaceInfo& info);
    using QWidget::show;

private:
    template <typename Row> Row* addInfoRow(const QString& label);

    InfoRow *size_, *construction_, *scheme_;
    LogoInfoRow* profile_;
    InfoRow* glass_;
    LogoInfoRow* hardware_;
    InfoRow *finish_, *openings_, *readiness_;
    ElidedLabel* reasons_;
    InfoRow* source_;
};
