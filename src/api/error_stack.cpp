#include "api/error_stack.h"

#include "api/platform/error_place.h"

#include <array>

namespace {

// Whoever catches an error no longer sees where it came from, so that is noted when it is thrown. The places alone cost
// some microseconds; they get their names when somebody reports the error.
struct LastThrow {
    const void* error = nullptr;
    std::array<void*, 62> places{};
    int count = 0;
};
thread_local LastThrow lastThrow;

const void* thrownObjectOf(const std::exception_ptr& error)
{
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& failure) {
        return dynamic_cast<const void*>(&failure);
    } catch (...) {
        return nullptr;
    }
}

} // namespace

QStringList stackOf(const std::exception_ptr& error)
{
    const void* object = thrownObjectOf(error);
    if (object && object == lastThrow.error)
        return namesOf(std::span(lastThrow.places).first(lastThrow.count));
    std::array<void*, 62> places{};
    return namesOf(std::span(places).first(currentPlaces(places)));
}

#ifndef _MSC_VER
// The linker leads every `throw` of ours through here (--wrap=__cxa_throw).
extern "C" {
[[noreturn]] void __real___cxa_throw(void* error, std::type_info* type, void (*destroy)(void*)); // NOLINT
[[noreturn]] void __wrap___cxa_throw(void* error, std::type_info* type, void (*destroy)(void*)) // NOLINT
{
    lastThrow.error = error;
    lastThrow.count = currentPlaces(lastThrow.places);
    __real___cxa_throw(error, type, destroy);
}
}
#endif
