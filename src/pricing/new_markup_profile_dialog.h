#pragma once

#include "pricing/markup_profiles_state.h"
#include "ui/dialogs/sending_dialog.h"

class SegmentedChoice;
class TextField;

class NewMarkupProfileDialog : public SendingDialog<NewMarkupProfile> {
    Q_OBJECT

public:
    NewMarkupProfileDialog(bool mayCreateShared, Sending<NewMarkupProfile> sending);

private:
    void create();

    TextField* name_;
    SegmentedChoice* scope_;
};
