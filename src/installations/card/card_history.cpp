/*
 * Lists the events of an installation in rows, the newest on top, or shows a line of text when
 * there are none. refresh does this anew at every change of the card. eventDetails joins the
 * actor, the time and the payload summary into the second line of a row, and that text is also
 * part of the row's key.
 */
#include "installations/card/card_history.h"

#include "core/text.h"
#include "installations/card/installation_card_state.h"
#include "ui/display/elided_label.h"
#include "ui/lists/keyed_rows.h"
#include "ui/lists/list_row.h"

using namespace Qt::StringLiterals;

CardHistory::CardHistory(InstallationCardState& card)
    : CardSection(u"history"_s, u"История"_s, u"События карточки монтажа"_s), card_(card),
      nothing_(new ElidedLabel({}, {.color = &UiColors::secondaryText, .lines = 0})),
      events_(new KeyedRows({.gap = 1, .hasDividers = true}))
{
    constexpr int underTheTitle = 34; // beside its pictogram
    nothing_->setContentsMargins(underTheTitle, 0, 0, 0);
    events_->setContentsMargins(underTheTitle - 12, 0, 0, 0); // a row has a margin of its own
    body()->addWidget(nothing_);
    body()->addWidget(events_);
    connect(&card_, &InstallationCardState::changed, this, &CardHistory::refresh);
    refresh();
}

static QString eventPayloadSummary(const QJsonObject& payload)
{
    // The order here is the order of the parts in the finished text.
    const std::pair<QLatin1StringView, QString> labels[] = {
        {"reason"_L1, u"Причина"_s}, {"note"_L1, u"Комментарий"_s}, {"completion_notes"_L1, u"Итог"_s}};
    QStringList parts;
    // toVariant() also turns numbers into text, which QJsonValue::toString() would not. Absent and
    // blank values are skipped: a reason " нет лифта " with an empty note gives "Причина: нет
    // лифта".
    for (const auto& [key, label] : labels)
        if (const QString text = payload.value(key).toVariant().toString().trimmed(); !text.isEmpty())
            parts << label + u": "_s + text;
    return parts.join(u"; "_s);
}

QString eventDetails(const InstallationEvent& event)
{
    QStringList parts{
        event.actorName, event.time ? formatDateTime(*event.time) : QString(), eventPayloadSummary(event.payload)};
    // A null string equals an empty one, so this drops the empty parts and no separator is
    // doubled.
    parts.removeAll(QString());
    return parts.join(u" · "_s);
}

void CardHistory::refresh()
{
    // A copy, because reverse works in place.
    QList<InstallationEvent> events = card_.events();
    std::ranges::reverse(events);
    nothing_->setText(
        card_.isNew() ? u"История появится после создания монтажа."_s : u"События пока не зарегистрированы."_s);
    nothing_->setVisible(events.isEmpty());
    events_->setVisible(!events.isEmpty());
    const auto keyOf = [](const InstallationEvent& event) { return event.label + eventDetails(event); };
    const auto show = [](ListRow* row, const InstallationEvent& event) {
        row->set({.title = event.label, .detail = eventDetails(event), .detailLines = 0, .isClickable = false});
    };
    events_->show(rowsOf(
        events, keyOf, [](const InstallationEvent&) { return new ListRow; }, show));
}
