#include "finance/finance_screen.h"

#include "ui/controls/button.h"
#include "ui/controls/note_box.h"
#include "ui/controls/tab_strip.h"
#include "ui/display/busy_ring.h"
#include "ui/display/elided_label.h"
#include "ui/layouts.h"
#include "ui/overlays/hint.h"
#include "ui/pages/page_bar.h"
#include "ui/pages/scroll_page.h"
#include "ui/pages/shell_menu.h"

using namespace Qt::StringLiterals;

static QList<Choice> buildFinanceSectionTabs()
{
    QList<Choice> choices;
    for (const FinanceSectionEntry& entry : financeSections())
        choices.append({.key = entry.key,
            .text = entry.text,
            .hint = entry.build ? QString() : u"Будет добавлено позже"_s,
            .isEnabled = entry.build != nullptr});
    return choices;
}

FinanceScreen::FinanceScreen(const Services& services)
    : state_(services.api, notices_), sectionTabs_(new TabStrip(buildFinanceSectionTabs())),
      production_(new ElidedLabel), ring_(new BusyRing), error_(new NoteBox)
{
    auto* bar = new PageBar(u"Финансы"_s);
    bar->setLeading(buildShellMenuButton());
    bar->addAction(production_);
    auto* page = new ScrollPage({.mostWidth = 1400, .padding = {16, 12, 16, 24}});
    QVBoxLayout* column = columnIn(this, 0);
    column->addWidget(bar);
    column->addWidget(page, 1);
    content_ = page->content();
    content_->addWidget(sectionTabs_);
    setHint(production_, u"Другое производство выбирается на вкладке «Монтажные материалы»"_s);
    content_->addWidget(ring_, 0, Qt::AlignHCenter);
    content_->addWidget(error_);
    content_->addStretch(1);

    connect(sectionTabs_, &TabStrip::chosen, &state_, [this](const QString& key) {
        for (const FinanceSectionEntry& entry : financeSections())
            if (entry.key == key)
                state_.selectFinanceSection(entry.section);
    });
    connect(error_, &NoteBox::pressed, &state_, &FinanceScreenState::retry);
    connect(&state_, &FinanceScreenState::changed, this, &FinanceScreen::refresh);
    state_.loadFinanceScreen();
    refresh();
}

void FinanceScreen::refresh()
{
    const bool isLoading = state_.isLoadingProductions();
    ring_->setVisible(isLoading);
    const QString production = state_.productionName();
    const FinanceChoice& open = state_.choice();
    const bool isChosenHere =
        open.section == FinanceSection::purchasePrices && open.tab == FinancePriceTab::installationMaterials;
    production_->setVisible(!isLoading && !production.isEmpty() && !isChosenHere);
    production_->setText(u"Производство: "_s + production);
    const QString error = state_.errorText();
    error_->setVisible(!isLoading && !error.isEmpty());
    error_->set({.text = error, .tone = NoteTone::error, .buttonText = state_.canRetry() ? u"Повторить"_s : QString()});
    showSection();
}

void FinanceScreen::showSection()
{
    const FinanceSection open = state_.choice().section;
    for (const FinanceSectionEntry& entry : financeSections()) {
        if (entry.section == open)
            sectionTabs_->setCurrent(entry.key);
        if (entry.section == open && entry.build && !state_.isLoadingProductions() && !sections_.contains(open)) {
            QWidget* section = entry.build(state_);
            sections_.insert(open, section);
            content_->insertWidget(content_->count() - 1, section); // above the stretch
        }
    }
    for (auto section = sections_.cbegin(); section != sections_.cend(); ++section)
        section.value()->setVisible(section.key() == open && !state_.isLoadingProductions());
}
