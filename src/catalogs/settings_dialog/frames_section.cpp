#include "catalogs/settings_dialog/frames_section.h"

#include "catalogs/settings_dialog/allowance_block.h"

#include <QVBoxLayout>

using namespace Qt::StringLiterals;

FramesSection::FramesSection(ProfileSettingsState& state) : ElementsSection(state, ProfileSystemElementRole::frame)
{
    block()->addWidget(
        new AllowanceBlock(state, ProfileSetting::weldAllowance, u"profile-weld-allowance-per-end-field"_s,
            {.title = u"Припуск на сварочный шов"_s,
                .text = u"Применяется к рамам и створкам этой профильной системы. Например, 3 мм на каждый конец дают "
                        "+6 мм к длине сварной заготовки и не меняют готовые размеры конструкции."_s,
                .label = u"Припуск на сварочный шов, на каждый конец"_s}));
}
