#include "ui/overlays/popup_list.h"

#include "core/answer.h"
#include "ui/overlays/popup_list_view.h"

// Tells the opener what was chosen when it frees itself, so the list has gone by then.
class PopupList : public Popup {
public:
    PopupList(QWidget& opener, QList<PopupRow> rows, PopupListLook look)
        : Popup(opener, new PopupListView(std::move(rows), look), look.popup)
    {
        connect(static_cast<PopupListView*>(panel()), &PopupListView::chosen, this, [this](int index) {
            chosen_ = index;
            close();
        });
        connect(static_cast<PopupListView*>(panel()), &PopupListView::left, this, &PopupList::close);
    }
    ~PopupList() override { answer_.give(chosen_); }
    QFuture<std::optional<int>> answer() const { return answer_.future(); }

private:
    Answer<int> answer_;
    std::optional<int> chosen_;
};

QFuture<std::optional<int>> chooseFromList(QWidget& opener, QList<PopupRow> rows, PopupListLook look)
{
    auto* list = new PopupList(opener, std::move(rows), look);
    const auto answer = list->answer();
    list->open();
    return answer;
}
