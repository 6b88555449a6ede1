#include "api/platform/error_place.h"

#include <QFileInfo>

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>
#include <memory>

QString readableNameOf(const std::type_info& type)
{
    const std::unique_ptr<char, decltype(&std::free)> name(
        abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), &std::free);
    return QString::fromUtf8(name ? name.get() : type.name());
}

int currentPlaces(std::span<void*> places)
{
    return backtrace(places.data(), int(places.size()));
}

QStringList namesOf(std::span<void* const> places)
{
    QStringList lines;
    for (void* place : places) {
        Dl_info module{};
        if (!dladdr(place, &module) || !module.dli_fname)
            continue;
        const auto offset = quintptr(place) - quintptr(module.dli_fbase);
        lines.append(QFileInfo(QString::fromLocal8Bit(module.dli_fname)).fileName() + QStringLiteral("+0x")
            + QString::number(offset, 16));
    }
    return lines;
}
