#include "editing/live_previews.h"

LivePreviews::LivePreviews(ApiClient& api, QObject* parent) : State(parent), api_(api) { }

void LivePreviews::update(const PreviewWish& /*wish*/) { }

void LivePreviews::retry() { }

std::optional<SashHardware> LivePreviews::hardwareOf(const AssemblyModule& /*module*/) const
{
    return std::nullopt;
}
