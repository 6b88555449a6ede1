#include "catalogs/production/catalog_readiness_card.h"

#include "catalogs/production/catalog_setup_card.h"
#include "ui/controls/button.h"
#include "ui/controls/note_box.h"
#include "ui/display/busy_ring.h"
#include "ui/display/elided_label.h"
#include "ui/layouts.h"

#include <QTimer>

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

static QWidget* waitingCard()
{
    auto* card = new Card({.padding = 16});
    QHBoxLayout* row = rowIn(card, 12);
    row->addWidget(new BusyRing(20));
    row->addWidget(new ElidedLabel(u"Проверяем каталоги производства…"_s), 1);
    return card;
}

CatalogReadinessCard::CatalogReadinessCard(CatalogReadinessState& state, Navigation& navigation)
    : state_(state), waiting_(waitingCard()), failure_(new NoteBox), setup_(new CatalogSetupCard(state, navigation))
{
    QVBoxLayout* column = columnIn(this, 0);
    for (QWidget* part : {waiting_, static_cast<QWidget*>(failure_), static_cast<QWidget*>(setup_)})
        column->addWidget(part);
    connect(failure_, &NoteBox::pressed, &state_, &CatalogReadinessState::loadCatalogReadiness);
    connect(&state_, &CatalogReadinessState::changed, this, &CatalogReadinessCard::refresh);
    QTimer::singleShot(150ms, this, [this] {
        isWaitLong_ = true;
        refresh();
    });
    refresh();
}

void CatalogReadinessCard::refresh()
{
    const bool isKnown = state_.readiness().has_value();
    const bool isWaiting = !isKnown && state_.isChecking();
    failure_->set({.text = state_.errorText(), .tone = NoteTone::error, .buttonText = u"Повторить"_s});
    failure_->button()->setIcon(u"refresh"_s);
    setup_->refresh();
    waiting_->setVisible(isWaiting);
    failure_->setVisible(!isKnown && !isWaiting);
    setup_->setVisible(isKnown);
    setVisible(!state_.isSetUp() && (!isWaiting || isWaitLong_));
}
