#pragma once

#include "ui/pages/state_panel.h"

class BusyRing;
class ThinProgress;

enum class Reload {
    replacesContent, // by the ring, and by the error when it fails
    keepsContent, // under a thin bar; a failure leaves it as it is, and the screen tells it
    keepsContentUntilFailure // under a thin bar; the error takes its place
};

// Shows one of loading, failed, empty and content, in this order of precedence.
//
//     view_->setEmpty({.icon = u"inbox"_s, .text = u"Заказов пока нет"_s});
//     view_->show(state_.isLoading(), state_.errorText(), state_.orders().isEmpty());
//     connect(view_, &LoadView::retried, &state_, &OrdersState::reload);
class LoadView : public QWidget {
    Q_OBJECT

public:
    explicit LoadView(QWidget* content, Reload reload = Reload::replacesContent, QWidget* parent = nullptr);

    void show(bool isLoading, const QString& error = {}, bool isEmpty = false);
    using QWidget::show;
    void setWaitingText(const QString& text); // below the ring: "Загружаем материалы…"
    void setEmpty(const StatePanelOptions& options);
    void setErrorLook(const StatePanelOptions& options); // its text is the error

signals:
    void retried();
    void emptyPressed(); // the button of the empty panel

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    void showOnly(QWidget* part);

    QWidget* content_;
    Reload reload_;
    QWidget* waiting_;
    BusyRing* ring_;
    StatePanel *failed_, *empty_;
    StatePanelOptions errorLook_;
    ThinProgress* bar_;
    bool hasShown_ = false; // content or "nothing there": something that a reload can keep
};
