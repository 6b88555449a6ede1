#pragma once

// The sections of the navigation shell: each has a stack of pages of its own in the router.
namespace Branch {
enum Index {
    wholeWindow = -1,
    service,
    assistant,
    orders,
    installations,
    catalog,
    production,
    finance,
    settings,
    count
};
}
