#pragma once

#include <QWidget>

class AiAssistantController;
class AiProductDraftTab;
class QSettings;

// The workspace of one draft. Made when its tab first comes to the front, and kept with it.
class ProductDraftTabView : public QWidget {
    Q_OBJECT

public:
    ProductDraftTabView(AiAssistantController& assistant, AiProductDraftTab& tab, QSettings& preferences);

protected:
    void showEvent(QShowEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;

private:
    void placeHeader(); // there is room for it in a wide window only

    QWidget* header_;
};
