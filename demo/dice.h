#pragma once

#include <QList>

// Falls the same way in every run, and costs next to nothing to make.
class Dice {
public:
    explicit Dice(quint32 seed) : state_(seed * 2654435761U + 97) { }
    int below(int end)
    {
        state_ ^= state_ << 13;
        state_ ^= state_ >> 17;
        state_ ^= state_ << 5;
        return int(state_ % quint32(end));
    }
    int between(int least, int most) { return least + below(most - least + 1); }
    bool isLucky(int percent) { return below(100) < percent; }
    template <typename List> const auto& oneOf(const List& list) { return list[below(int(std::size(list)))]; }

private:
    quint32 state_;
};
