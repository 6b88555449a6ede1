#include "api/platform/error_place.h"

#include <QFileInfo>
#include <qt_windows.h>

#include <array>

QString readableNameOf(const std::type_info& type)
{
    return QString::fromUtf8(type.name()).section(u' ', -1); // "class ApiException"
}

int currentPlaces(std::span<void*> places)
{
    return CaptureStackBackTrace(0, DWORD(places.size()), places.data(), nullptr);
}

QStringList namesOf(std::span<void* const> places)
{
    QStringList lines;
    for (void* place : places) {
        HMODULE module = nullptr;
        std::array<wchar_t, MAX_PATH> file{};
        const DWORD flags = GET_MODULE_HANDLE_EX_FLAG_FROM_ADDRESS | GET_MODULE_HANDLE_EX_FLAG_UNCHANGED_REFCOUNT;
        if (!place || !GetModuleHandleExW(flags, static_cast<LPCWSTR>(place), &module))
            continue;
        const DWORD length = GetModuleFileNameW(module, file.data(), DWORD(file.size()));
        const auto offset = quintptr(place) - quintptr(module);
        lines.append(QFileInfo(QString::fromWCharArray(file.data(), int(length))).fileName() + QStringLiteral("+0x")
            + QString::number(offset, 16));
    }
    return lines;
}
