#pragma once

#include <memory>
#include <typeindex>
#include <unordered_map>

// One value of each type, made when first asked for; `forget` drops all in one step. The API client keeps here what
// features remember of a session.
// Hold the pointer while you wait: a late answer then fills a memory that nobody reads any more.
//
//     struct ElementMemory { QHash<QString, Task<QList<Element>>> loads; };
//     const auto memory = api.memory<ElementMemory>();
class TypedMemory {
public:
    template <typename Memory> std::shared_ptr<Memory> of()
    {
        auto& slot = memories_[typeid(Memory)];
        if (!slot)
            slot = std::make_shared<Memory>();
        return std::static_pointer_cast<Memory>(slot);
    }
    void forget() { memories_.clear(); }

private:
    std::unordered_map<std::type_index, std::shared_ptr<void>> memories_;
};
