#include "api/platform/error_place.h"

#include <QFileInfo>

#include <array>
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

QStringList currentStack()
{
    std::array<void*, 80> places{};
    const int count = backtrace(places.data(), int(places.size()));
    QStringList lines;
    for (int i = 1; i < count; ++i) {
        Dl_info module{};
        if (!dladdr(places[i], &module) || !module.dli_fname)
            continue;
        const auto offset = quintptr(places[i]) - quintptr(module.dli_fbase);
        lines.append(QFileInfo(QString::fromLocal8Bit(module.dli_fname)).fileName() + QStringLiteral("+0x")
            + QString::number(offset, 16));
    }
    return lines;
}
