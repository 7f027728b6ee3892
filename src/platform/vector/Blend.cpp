#include "platform/vector/Blend.h"

#include <type_traits>

#include "platform/gdi/Rows.h"
#include "platform/vector/PixelVectors.h"

// As the loops of the drawing interface: optimised in every build, on the widest vectors there are.
#pragma GCC optimize("O3")
#if defined(__x86_64__) && defined(__GNUC__) && !defined(__clang__) && !defined(__SANITIZE_ADDRESS__)
#define WIDE __attribute__((target_clones("avx2", "default")))
#else
#define WIDE
#endif

namespace platform::vector
{

namespace
{

// block(size, i) takes eight or four pixels at once, one(i) what is left.
template <class Block, class One>
INLINE void ForEach(int count, Block block, One one)
{
    int i = 0;
    for (; i + 8 <= count; i += 8)
        block(std::integral_constant<int, 8>(), i);
    if (i + 4 <= count) {
        block(std::integral_constant<int, 4>(), i);
        i += 4;
    }
    for (; i < count; ++i)
        one(i);
}

}

void FillRow(Pixel* pixels, int count, Pixel color, AlphaRule rule)
{
    rows::Fill(pixels, count, (color & rule.keep) | rule.set);
}

WIDE static void BlendColor(Pixel* pixels, int count, Pixel color, AlphaRule rule)
{
    ForEach(
        count,
        [=](auto size, int i)
            __attribute__((always_inline)) { Over<size.value>(pixels + i, color - Group<size.value>{}, rule); },
        [=](int i) __attribute__((always_inline)) { OverOne(pixels + i, color, rule); });
}

void BlendRow(Pixel* pixels, int count, Pixel color, std::uint8_t coverage, AlphaRule rule)
{
    color = Scale(color, coverage);
    if (color >> 24 == 255)
        FillRow(pixels, count, color, rule);
    else
        BlendColor(pixels, count, color, rule);
}

WIDE void BlendRow(Pixel* pixels, int count, Pixel color, const std::uint8_t* coverage, AlphaRule rule)
{
    ForEach(
        count,
        [=](auto size, int i) __attribute__((always_inline)) {
            constexpr int Count = size.value;
            Over<Count>(pixels + i, Times<Count>(color - Group<Count>{}, Spread<Count>(coverage + i)), rule);
        },
        [=](int i) __attribute__((always_inline)) { OverOne(pixels + i, Scale(color, coverage[i]), rule); });
}

WIDE void BlendRow(Pixel* pixels, int count, const Pixel* colors, std::uint8_t coverage, AlphaRule rule)
{
    const Pixel factor = coverage * 0x10001u;
    ForEach(
        count,
        [=](auto size, int i) __attribute__((always_inline)) {
            constexpr int Count = size.value;
            Over<Count>(pixels + i, Times<Count>(Load<Count>(colors + i), factor - Group<Count>{}), rule);
        },
        [=](int i) __attribute__((always_inline)) { OverOne(pixels + i, Scale(colors[i], coverage), rule); });
}

WIDE void BlendRow(Pixel* pixels, int count, const Pixel* colors, const std::uint8_t* coverage, AlphaRule rule)
{
    ForEach(
        count,
        [=](auto size, int i) __attribute__((always_inline)) {
            constexpr int Count = size.value;
            Over<Count>(pixels + i, Times<Count>(Load<Count>(colors + i), Spread<Count>(coverage + i)), rule);
        },
        [=](int i) __attribute__((always_inline)) { OverOne(pixels + i, Scale(colors[i], coverage[i]), rule); });
}

}
