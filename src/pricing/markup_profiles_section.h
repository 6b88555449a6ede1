#pragma once

#include "pricing/markup_profiles_state.h"

#include <QWidget>

// The markup profiles at the lower end of the pricing dialog.
class MarkupProfilesSection : public QWidget {
    Q_OBJECT

public:
    explicit MarkupProfilesSection(MarkupProfilesState& state, QWidget* parent = nullptr)
        : QWidget(parent), state_(state)
    {
    }

    void refresh() { } // the dialog calls it after every change of the order's terms and of the profiles

private:
    [[maybe_unused]] MarkupProfilesState& state_;
};
