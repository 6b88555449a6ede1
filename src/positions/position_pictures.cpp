#include "positions/position_pictures.h"

#include "construction/position_body.h"
#include "core/json.h"

#include <QDebug>

#include <algorithm>

using namespace Qt::StringLiterals;

static QString dataUrlOf(const QByteArray& png, const char* what)
{
    if (png.isEmpty())
        qDebug("[constructor] %s preview capture unavailable", what);
    return png.isEmpty() ? QString() : pngDataUrl(png);
}

static QString capturePositionPreview(const Construction& construction, const PictureOptions& options)
{
    return dataUrlOf(renderConstructionPng(construction, options), "position");
}

bool needsPicture(const AssemblyModule& module)
{
    return needsPatioSketch(positionBody(module.item, module.construction));
}

static bool isUntouched(const AssemblyModule& module, const PositionDraft& opened)
{
    const auto before = std::ranges::find(opened.modules, module.id, &AssemblyModule::id);
    return before != opened.modules.end() && before->construction == module.construction;
}

PicturedPosition withPictures(PositionDraft draft, const PositionDraft& opened, const PictureOptions& active)
{
    const QString key = u"constructor_preview_data_url"_s;
    for (AssemblyModule& module : draft.modules) {
        const bool isActive = module.moduleIndex == draft.activeModuleIndex;
        if (!isActive && isUntouched(module, opened) && !textOf(module.item, key).isEmpty())
            continue;
        const QString picture = capturePositionPreview(module.construction, isActive ? active : PictureOptions());
        if (picture.isEmpty() && needsPicture(module))
            return {draft, {}, module.moduleIndex};
        module.item.insert(key, textOrNull(picture));
    }
    if (!draft.isAssembly)
        return {draft, {}, std::nullopt};
    const QByteArray whole =
        renderAssemblyPng(buildAssemblyConnectorViews(draft.connections), buildAssemblyModuleViews(draft.modules));
    return {draft, dataUrlOf(whole, "assembly"), std::nullopt};
}
