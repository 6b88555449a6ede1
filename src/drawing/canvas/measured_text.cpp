/*
 * Lays out and measures a text once for its string, pixel size and weight, and keeps the result
 * for later calls on the same thread. A lookup returns the stored entry or measures the text and
 * stores it.
 */
#include "drawing/canvas/measured_text.h"

#include <QCoreApplication>

#include <unordered_map>

namespace {

struct Key {
    QString text;
    int pixels = 0;
    int weight = 0;

    bool operator==(const Key&) const = default;
};

struct KeyHash {
    size_t operator()(const Key& key) const { return qHashMulti(0, key.text, key.pixels, key.weight); }
};

using Texts = std::unordered_map<Key, MeasuredText, KeyHash>;

Texts& texts()
{
    thread_local Texts kept;
    return kept;
}

// Glyphs must not outlive the application's fonts.
void forgetTexts()
{
    texts().clear();
}

MeasuredText measure(const QString& text, int pixels, int weight)
{
    QFont font(QStringLiteral("Rivton"));
    font.setPixelSize(pixels);
    font.setWeight(QFont::Weight(weight));
    font.setHintingPreference(QFont::PreferNoHinting); // the same text widths at every scale
    MeasuredText measured{QStaticText(text), font, {}};
    measured.text.setTextFormat(Qt::PlainText);
    measured.text.prepare({}, font);
    measured.size = measured.text.size();
    return measured;
}

} // namespace

const MeasuredText& measuredText(const QString& text, int pixels, int weight)
{
    // The static initializer registers the clean-up once, however often this is called.
    static const bool isForgetting = (qAddPostRoutine(forgetTexts), true);
    Q_UNUSED(isForgetting);
    constexpr size_t most = 1000;
    Texts& kept = texts();
    Key key{text, pixels, weight};
    if (const auto found = kept.find(key); found != kept.end())
        return found->second;
    // The 1001st distinct text empties the whole store first, which is why a reference from an
    // earlier call may dangle after this one.
    if (kept.size() >= most)
        kept.clear();
    return kept.emplace(std::move(key), measure(text, pixels, weight)).first->second;
}
