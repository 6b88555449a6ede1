#include "catalogs/thresholds/threshold_issue_list.h"

#include "catalogs/thresholds/threshold_texts.h"
#include "ui/display/detail_line.h"

using namespace Qt::StringLiterals;

void ThresholdIssueList::showThresholdIssues(const QList<QJsonObject>& issues)
{
    const QStringList texts = thresholdIssueTexts(issues);
    const auto make = [](const QString& text) {
        auto* line = new DetailLine(u"info_outline"_s, text);
        line->setColor(&UiColors::error);
        return line;
    };
    show(rowsOf(texts, std::identity(), make, [](DetailLine*, const QString&) {}));
    setVisible(!texts.isEmpty());
}
