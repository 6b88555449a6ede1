#pragma once

#include "glazing_bars/screen/layout_operations.h"
#include "glazing_bars/sketch/guides.h"
#include "ui/dialogs/dialog.h"
#include "ui/theme/colors.h"

class Card;
class LayoutControlsPanel;
class OverallSketch;
class QSettings;
class SketchCard;

// Glazing bars over all positions of an order, over the whole window. Answers whether the order has changed.
class GlazingBarLayoutScreen : public DialogOf<bool>, public ColorSource {
    Q_OBJECT

public:
    GlazingBarLayoutScreen(ApiClient& api, QSettings& preferences, const QString& userId, const QJsonObject& order,
        const QList<QJsonObject>& bars);

    const UiColors& colors() const override;
    bool hasUnsavedWork() const override { return actions_.hasUnsavedWork(); }
    bool isAllBeingSaved() const override { return false; } // that leaves out what is
    void cancel() override;

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    QWidget* buildBar();
    QWidget* buildBanner();
    QWidget* buildLegend();
    void connectSketch();
    void connectPanel();
    void refresh();
    void refreshBar();
    void refreshBanner();

    void tick(const QString& targetKey);
    Task<> leaveScreen(); // asks before bars that were moved by hand are lost
    Task<> chooseScale();
    Task<> showGuideMenu(QString targetKey, QPoint place);
    Task<> editGuideDistance(QString targetKey, GuideSide side);
    Task<> pickTemplate();
    Task<> refreshAutomaticLayout();
    Task<> switchToLocalGrid();
    void openEditor(const QString& targetKey);

    GlazingBarLayoutState state_;
    LayoutOperations actions_;
    mutable UiColors colors_;
    QString wantedEditor_; // of this target, as soon as the layout has been checked

    Button *scale_ = nullptr, *refresh_ = nullptr, *apply_ = nullptr;
    IconButton* close_ = nullptr;
    Card* banner_ = nullptr;
    ElidedLabel* bannerText_ = nullptr;
    Button *retryDimensions_ = nullptr, *closeScreen_ = nullptr, *closeBanner_ = nullptr;
    OverallSketch* sketch_ = nullptr;
    LayoutControlsPanel* panel_ = nullptr;
};

// `order` as the server sent it, whole; `bars` of the production's catalog, those that are switched off, too.
Task<bool> showGlazingBarLayout(
    QWidget& page, ApiClient& api, QSettings& preferences, QString userId, QJsonObject order, QList<QJsonObject> bars);
