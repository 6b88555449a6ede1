/*
 * Decides what a draft shows at this moment: the constructor with its panel, a refusal for a shape
 * that is not rectangular, a busy ring while catalogs load, or a failure with a button to try
 * again. Each change of the assistant leads to refresh(), which asks partToShow() for the page,
 * makes the editor if it is needed for the first time, fills in the texts and only then turns the
 * page. Inside the constructor page a second stack holds either the editor or a panel that asks
 * for clarification.
 */
#include "assistant/draft_view/product_draft_workspace.h"

#include "assistant/assistant_controller.h"
#include "assistant/draft_view/draft_workspace_panel.h"
#include "constructor/constructor_editor.h"
#include "ui/controls/button.h"
#include "ui/display/busy_ring.h"
#include "ui/display/hairline.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/pages/state_panel.h"

#include <QStackedLayout>

using namespace Qt::StringLiterals;

namespace {

QWidget* nonRectangularRefusal()
{
    return setElementKey(new StatePanel({.icon = u"open_in_new"_s,
                             .title = u"Нестандартная форма создаётся в разделе «Заказы»"_s,
                             .text = u"Быстрый AI-черновик поддерживает только прямоугольные изделия."_s}),
        u"ai-product-non-rectangular-unsupported"_s);
}

StatePanelOptions awaitingPreviewLook(const AiProductIntent& intent)
{
    // Both are needed: a draft with a width and no height still gets the text that asks for the
    // size.
    const bool hasSize = intent.widthMm && intent.heightMm;
    return {.icon = u"straighten"_s,
        .title = hasSize ? u"Эскиз пока недоступен"_s : u"Размеры пока не применены"_s,
        .text = hasSize ? u"Проверьте параметры текущего черновика и уточните недостающие данные в чате."_s
                        : u"Пока недостаточно подтверждённых данных, чтобы изобразить эскиз в интерактивном окне. "
                          u"Уточните ширину и высоту окна в миллиметрах."_s,
        .buttonText = u"Уточнить"_s};
}

} // namespace

// Members are initialised in the order of the header, so constructorLayout() finds assistant_ and
// tab_ ready. It also sets panel_, drawing_ and awaitingPreview_, which are declared after
// layout_: a default value for one of these in the header would be applied later and wipe the
// pointer.
ProductDraftWorkspace::ProductDraftWorkspace(
    AiAssistantController& assistant, AiProductDraftTab& tab, QSettings& preferences)
    : assistant_(assistant), preferences_(preferences), tab_(&tab), parts_(new QStackedLayout(this)),
      refusal_(nonRectangularRefusal()), loading_(setElementKey(new QWidget, u"ai-constructor-catalog-loading"_s)),
      layout_(constructorLayout()),
      failure_(new StatePanel(
          {.text = u"Не удалось загрузить производственные каталоги конструктора."_s, .buttonText = u"Повторить"_s}))
{
    setElementKey(this, u"ai-product-draft-workspace"_s);
    columnIn(loading_, 0)->addWidget(new BusyRing, 0, Qt::AlignCenter);
    setElementKey(failure_->button(), u"ai-constructor-catalog-retry"_s);
    for (QWidget* part : std::initializer_list<QWidget*>{refusal_, loading_, failure_, layout_})
        parts_->addWidget(part);
    connect(failure_, &StatePanel::pressed, this, &ProductDraftWorkspace::retryDraftTabCatalogs);
    connect(awaitingPreview_, &StatePanel::pressed, &assistant_, &AiAssistantController::promptExactChoice);
    connect(&assistant_, &State::changed, this, &ProductDraftWorkspace::refresh);
    refresh();
}

QWidget* ProductDraftWorkspace::constructorLayout()
{
    auto* layout = new QWidget;
    auto* column = columnIn(layout, 0);
    panel_ = new DraftWorkspacePanel(assistant_, *tab_);
    column->addWidget(panel_);
    column->addWidget(new Hairline);
    // Takes the height that the panel leaves. The editor is added by refresh(), so until then this
    // stack has one page.
    drawing_ = new QStackedLayout;
    column->addLayout(drawing_, 1);
    awaitingPreview_ = setElementKey(new StatePanel, u"ai-product-draft-awaiting-preview"_s);
    setElementKey(awaitingPreview_->button(), u"ai-product-draft-awaiting-preview-clarify"_s);
    drawing_->addWidget(awaitingPreview_);
    return layout;
}

void ProductDraftWorkspace::resizeEvent(QResizeEvent* event)
{
    constexpr int desktopWidth = 680;
    // The same widget gets another key at 680 pixels; its contents are not rebuilt.
    setElementKey(
        layout_, width() >= desktopWidth ? u"ai-constructor-desktop-layout"_s : u"ai-constructor-mobile-layout"_s);
    QWidget::resizeEvent(event);
}

QWidget* ProductDraftWorkspace::partToShow()
{
    DraftConstruction& construction = tab_->construction();
    // With no construction open there is nothing to load or refuse: the layout is shown, with the
    // request for clarification in the place of the drawing.
    if (!construction.isOpen())
        return layout_;
    // Asked before the catalogs, so that a shape that is refused anyway shows neither the busy
    // ring nor a failure to load.
    if (construction.position().store().construction().outerShape.kind != OuterShapeKind::rect)
        return refusal_;
    if (construction.hasCatalogs())
        return layout_;
    return construction.haveCatalogsFailed() ? failure_ : loading_;
}

void ProductDraftWorkspace::refresh()
{
    if (!tab_ || tab_ != assistant_.activeProductDraftTab() || !tab_->draft())
        return; // a hidden draft costs nothing
    QWidget* part = partToShow();
    // An open construction gets this far with layout_ only when its catalogs are there. The editor
    // is made once, for the position of that moment, and is kept afterwards.
    if (part == layout_ && tab_->construction().isOpen() && !editor_) {
        editor_ = new ConstructorEditor(tab_->construction().position(), &preferences_);
        drawing_->addWidget(editor_);
    }
    // An editor that exists already still gives way to the request if the construction is no
    // longer open.
    drawing_->setCurrentWidget(
        tab_->construction().isOpen() && editor_ ? static_cast<QWidget*>(editor_) : awaitingPreview_);
    refreshAwaitingPreview();
    panel_->refresh();
    parts_->setCurrentWidget(part);
}

void ProductDraftWorkspace::refreshAwaitingPreview()
{
    // Relies on refresh() having checked that the tab has a draft.
    awaitingPreview_->set(awaitingPreviewLook(tab_->draft().value().intent));
    awaitingPreview_->button()->setEnabled(!assistant_.isBusy() && !tab_->isClarificationPending());
}

void ProductDraftWorkspace::retryDraftTabCatalogs()
{
    if (tab_)
        tab_->construction().loadDraftTabCatalogs();
}
