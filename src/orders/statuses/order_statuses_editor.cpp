#include "orders/statuses/order_statuses_editor.h"

#include "order_data/order_status_requests.h"
#include "orders/statuses/status_look_dialog.h"
#include "ui/controls/icon_button.h"
#include "ui/dialogs/sending_dialog.h"
#include "ui/dialogs/toast.h"
#include "ui/layouts.h"
#include "ui/lists/keyed_rows.h"
#include "ui/lists/list_row.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// A stage, or a substatus further to the right.
struct Line {
    QString key;
    QString label;
    Argb color;
    bool isSubstatus;
    bool isFirst;
    bool isLast;
};

class LineRow : public ListRow {
public:
    struct Tool {
        QString icon;
        QString hint;
        std::function<void()> use;
    };

    LineRow(const QString& key, const QList<Tool>& tools) : ListRow({})
    {
        setObjectName(u"order-status-row-"_s + key);
        for (const Tool& tool : tools) {
            auto* button = new IconButton({.icon = tool.icon, .hint = tool.hint, .size = 32, .iconSize = 18});
            connect(button, &IconButton::clicked, this, tool.use);
            addTrailing(button);
            buttons_.append(button);
        }
    }
    void refresh(const Line& line)
    {
        set({.title = line.label,
            .detail = line.isSubstatus ? u"подстатус"_s : u"системный"_s,
            .dot = QColor::fromRgba(line.color),
            .isClickable = !line.isSubstatus});
        setContentsMargins(line.isSubstatus ? 24 : 0, 0, 0, 0);
        if (line.isSubstatus)
            return;
        buttons_[1]->setEnabled(!line.isFirst);
        buttons_[2]->setEnabled(!line.isLast);
    }

private:
    QList<IconButton*> buttons_;
};

} // namespace

OrderStatusesEditor::OrderStatusesEditor(
    const OrderStatusDesign& design, const OrderStatusDesign& saved, const QString& colleaguesText)
    : DialogOf({.title = u"Статусы заказов"_s, .width = 500, .gap = 0, .closesOutside = false}), design_(design),
      saved_(saved), rows_(new KeyedRows({.gap = 1, .hasDividers = true}))
{
    ColleaguesText(*this).showNew(colleaguesText);
    body()->addWidget(new ListRow({.title = u"Все"_s, .detail = u"системная"_s, .isClickable = false}));
    body()->addWidget(rows_);
    addCancelButton(u"Закрыть"_s);
    Button* save = addButton({.text = u"Сохранить"_s, .kind = ButtonKind::filled});
    connect(save, &Button::clicked, this, [this] { closeWith(design_); });
    refresh();
}

void OrderStatusesEditor::refresh()
{
    QList<Line> lines;
    for (int i = 0; i < design_.stages.size(); ++i) {
        const OrderSystemStatus& stage = design_.stages[i];
        lines.append({stage.statusCode, stage.label, stage.color, false, i == 0, i == design_.stages.size() - 1});
        for (const OrderSubstatus& one : design_.substatusesOf(stage.statusCode))
            lines.append({one.id, one.label, one.color, true, false, false});
    }
    const auto make = [this](const Line& line) {
        const QString key = line.key;
        if (line.isSubstatus)
            return new LineRow(key,
                {{u"edit"_s, u"Редактировать"_s, [this, key] { changeSubstatus(key); }},
                    {u"visibility_off"_s, u"Отключить"_s, [this, key] { removeSubstatus(key); }}});
        const auto move = [this, key](int by) {
            design_.moveStage(indexOfStage(key), by);
            refresh();
        };
        auto* row = new LineRow(key,
            {{u"add"_s, u"Добавить подстатус"_s, [this, key] { addSubstatus(key); }},
                {u"arrow_upward"_s, u"Выше"_s, [move] { move(-1); }},
                {u"arrow_downward"_s, u"Ниже"_s, [move] { move(1); }}});
        connect(row, &LineRow::clicked, this, [this, key] { changeStage(key); });
        return row;
    };
    rows_->show(rowsOf(lines, &Line::key, make, [](LineRow* row, const Line& line) { row->refresh(line); }));
}

int OrderStatusesEditor::indexOfStage(const QString& code) const
{
    return int(std::ranges::find(design_.stages, code, &OrderSystemStatus::statusCode) - design_.stages.begin());
}

Task<> OrderStatusesEditor::changeStage(QString code)
{
    const OrderSystemStatus stage = design_.stages[indexOfStage(code)];
    const auto look = co_await askStatusLook(*this,
        {.title = u"Оформление статуса"_s, .look = {stage.label, stage.color}, .check = [](const QString& label) {
             return label.isEmpty() ? u"Введите название статуса"_s : QString();
         }});
    if (!look)
        co_return;
    design_.stages[indexOfStage(code)] = {code, look->label, look->color};
    refresh();
}

static std::function<QString(const QString&)> substatusCheck(
    const OrderStatusDesign& design, const QString& stageCode, const QString& exceptId)
{
    return [=](const QString& label) {
        if (label.isEmpty())
            return u"Введите название подстатуса"_s;
        return design.hasSubstatus(stageCode, label, exceptId) ? u"Такой подстатус уже есть"_s : QString();
    };
}

Task<> OrderStatusesEditor::addSubstatus(QString stageCode)
{
    const OrderSystemStatus stage = design_.stages[indexOfStage(stageCode)];
    const auto look = co_await askStatusLook(*this,
        {.title = u"Новый подстатус"_s,
            .note = u"Этап: "_s + stage.label,
            .look = {{}, stage.color},
            .check = substatusCheck(design_, stageCode, {})});
    if (!look)
        co_return;
    design_.substatuses.append({.id = newSubstatusId(),
        .systemStatus = stageCode,
        .label = look->label,
        .color = look->color,
        .sortOrder = int(design_.substatusesOf(stageCode).size())});
    refresh();
}

Task<> OrderStatusesEditor::changeSubstatus(QString id)
{
    const auto found = std::ranges::find(design_.substatuses, id, &OrderSubstatus::id);
    if (found == design_.substatuses.end())
        co_return;
    const QString stage = found->systemStatus;
    const auto look = co_await askStatusLook(*this,
        {.title = u"Подстатус"_s,
            .note = u"Этап: "_s + design_.stages[indexOfStage(stage)].label,
            .look = {found->label, found->color},
            .check = substatusCheck(design_, stage, id)});
    const auto changed = std::ranges::find(design_.substatuses, id, &OrderSubstatus::id);
    if (!look || changed == design_.substatuses.end())
        co_return;
    changed->label = look->label;
    changed->color = look->color;
    refresh();
}

void OrderStatusesEditor::removeSubstatus(const QString& id)
{
    design_.substatuses.removeIf([&id](const OrderSubstatus& one) { return one.id == id; });
    refresh();
}

Task<bool> editOrderStatuses(QWidget& screen, ApiClient& api, OrderStatusCatalog catalog)
{
    OrderStatusDesign design{catalog.systemStatuses, catalog.substatuses};
    QList<QJsonObject> attempts;
    QString colleaguesText;
    while (true) {
        const OrderStatusDesign opened{catalog.systemStatuses, catalog.substatuses};
        const auto edited = co_await openDialog(screen, new OrderStatusesEditor(design, opened, colleaguesText));
        if (!edited)
            co_return false;
        design = *edited;
        colleaguesText.clear();
        QString problem;
        try {
            const auto underWay = api.announceWrite(); // from the reading on
            const OrderStatusCatalog now = co_await fetchOrderStatusCatalog(api);
            const MergedChanges merged = mergedChanges({.opened = opened.looks(),
                .mine = design.looks(),
                .now = OrderStatusDesign{now.systemStatuses, now.substatuses}.looks(),
                .attempts = attempts});
            catalog = design.takeNewer(catalog, now);
            colleaguesText = replacedLooksText(merged.replaced, opened);
            if (!colleaguesText.isEmpty())
                continue; // he sees them above his own, and the next save replaces them
            attempts.append(design.looks());
            co_await saveOrderStatusDesign(api, design, catalog);
        } catch (const std::exception& failure) {
            problem = messageOf(failure, u"Не удалось сохранить оформление статусов"_s);
        }
        if (problem.isEmpty())
            break;
        showTopToast(screen, problem, {.type = TopToastType::error});
    }
    showTopToast(screen, u"Статусы заказов обновлены"_s, {.type = TopToastType::success});
    co_return true;
}
