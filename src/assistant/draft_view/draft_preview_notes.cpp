/*
 * Looks for gaps in a draft one kind at a time and adds a fixed sentence for each kind found, so
 * three sections without an opening still give a single note.
 */
#include "assistant/draft_view/draft_preview_notes.h"

#include <algorithm>

using namespace Qt::StringLiterals;

static bool lacksHandle(const AiIntentSection& section)
{
    // A section with no opening type equals neither name and is left to the opening note.
    return (section.openingType == u"turn" || section.openingType == u"turn_tilt") && !section.handleSide;
}

QStringList draftPreviewNotes(const AiProductDraft& draft)
{
    const AiProductIntent& intent = draft.intent;
    const auto hasNoOpening = [](const AiIntentSection& section) { return !section.openingType; };
    QStringList notes;
    if (draft.preview && draft.preview->geometrySource == AiProductPreviewGeometrySource::neutralDraft)
        notes << u"Схематичный черновик — геометрия профиля ещё не подтверждена каталогом."_s;
    if (std::ranges::any_of(intent.sections, hasNoOpening))
        notes << u"Неуказанные открывания временно показаны глухими."_s;
    if (std::ranges::any_of(intent.sections, lacksHandle))
        notes << u"Неуказанная сторона ручки на рисунке временная."_s;
    // With fewer than two sections there is no dividing position to assume, and given ratios or an
    // equal division that was asked for leave nothing open.
    if (intent.splitDirection && intent.sections.size() >= 2 && intent.splitRatios.isEmpty()
        && intent.equalSections != true)
        notes << u"Неуказанное положение импостов временно показано равным."_s;
    return notes;
}
