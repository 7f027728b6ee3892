/*
 * Implements DirectWrite's factory with its text formats and layouts. Formats and layouts share
 * one template that keeps a TextFormat and its setters; a layout adds its own copy of the text and
 * the lines computed from it. Each successful setter ends in Changed, where a layout computes its
 * lines anew and repeats the underlines and strikethroughs set so far. DWriteCreateFactory hands
 * out the factory, and the table at the end lists it under the module's name.
 */
#include "platform/vector/DirectWrite.h"

#include <cmath>

#include "platform/system/Errors.h"
#include "platform/system/Modules.h"
#include "platform/vector/Objects.h"
#include "platform/vector/Text.h"

namespace platform::vector
{

namespace
{

template <class Interface>
class FormatObject : public Counted<Interface>
{
public:
    explicit FormatObject(const TextFormat& format) : m_format(format) {}

    HRESULT SetTextAlignment(DWRITE_TEXT_ALIGNMENT alignment) override { return Change(m_format.alignment, alignment); }
    HRESULT SetParagraphAlignment(DWRITE_PARAGRAPH_ALIGNMENT alignment) override
    {
        return Change(m_format.paragraphAlignment, alignment);
    }
    HRESULT SetWordWrapping(DWRITE_WORD_WRAPPING wrapping) override { return Change(m_format.wrapping, wrapping); }
    HRESULT SetReadingDirection(DWRITE_READING_DIRECTION direction) override
    {
        return Change(m_format.direction, direction);
    }
    HRESULT SetTrimming(const DWRITE_TRIMMING& trimming, IDWriteInlineObject*) override
    {
        // Only whether to trim is kept: character and word granularity both give true, and the
        // sign is not used.
        return Change(m_format.trims, trimming.granularity != DWRITE_TRIMMING_GRANULARITY_NONE);
    }
    HRESULT SetLineSpacing(DWRITE_LINE_SPACING_METHOD method, FLOAT spacing, FLOAT baseline) override
    {
        // Written as a negation so that NaN is refused too, which spacing < 0 would let through.
        // The check precedes the assignments, so a refused call leaves the format as it was.
        if (!(spacing >= 0) || !std::isfinite(baseline))
            return E_INVALIDARG;
        m_format.isUniform = method == DWRITE_LINE_SPACING_METHOD_UNIFORM;
        m_format.spacing = spacing;
        m_format.baseline = baseline;
        // Called once after all three members are set; going through Change for each would lay a
        // layout out three times.
        Changed();
        return S_OK;
    }
    DWRITE_TEXT_ALIGNMENT GetTextAlignment() const override { return m_format.alignment; }
    DWRITE_PARAGRAPH_ALIGNMENT GetParagraphAlignment() const override { return m_format.paragraphAlignment; }
    DWRITE_WORD_WRAPPING GetWordWrapping() const override { return m_format.wrapping; }
    DWRITE_READING_DIRECTION GetReadingDirection() const override { return m_format.direction; }
    HRESULT GetLineSpacing(DWRITE_LINE_SPACING_METHOD* method, FLOAT* spacing, FLOAT* baseline) const override
    {
        *method = m_format.isUniform ? DWRITE_LINE_SPACING_METHOD_UNIFORM : DWRITE_LINE_SPACING_METHOD_DEFAULT;
        *spacing = m_format.spacing;
        *baseline = m_format.baseline;
        return S_OK;
    }
    DWRITE_FONT_WEIGHT GetFontWeight() const override { return m_format.weight; }
    DWRITE_FONT_STYLE GetFontStyle() const override { return m_format.style; }
    FLOAT GetFontSize() const override { return m_format.size; }
    const TextFormat& Format() const override { return m_format; }

protected:
    // Does nothing for a plain format; LayoutObject overrides it to bring its lines up to date.
    virtual void Changed() {}
    template <class Value>
    HRESULT Change(Value& member, Value value)
    {
        // Must precede Changed, whose override reads m_format.
        member = value;
        Changed();
        return S_OK;
    }

    TextFormat m_format;
};

class LayoutObject final : public FormatObject<IDWriteTextLayout>
{
public:
    // The base copies the format, so later changes to the source format do not reach this layout.
    // m_layout is built from m_text, which must therefore stay declared before it.
    LayoutObject(std::u16string_view text, const TextFormat& format, float maxWidth, float maxHeight)
        : FormatObject(format), m_text(text), m_maxWidth(maxWidth), m_maxHeight(maxHeight),
          m_layout(m_text, format, maxWidth, maxHeight)
    {
    }
    HRESULT SetUnderline(BOOL on, DWRITE_TEXT_RANGE range) override { return AddMark({true, on != FALSE, range}); }
    HRESULT SetStrikethrough(BOOL on, DWRITE_TEXT_RANGE range) override { return AddMark({false, on != FALSE, range}); }
    HRESULT GetMetrics(DWRITE_TEXT_METRICS* metrics) const override
    {
        *metrics = m_layout.Measure();
        return S_OK;
    }
    HRESULT GetLineMetrics(DWRITE_LINE_METRICS* metrics, UINT room, UINT* count) const override
    {
        const std::vector<DWRITE_LINE_METRICS> lines = m_layout.MeasureLines();
        *count = UINT(lines.size());
        // The count is already written here, so a caller can learn the room it needs: three lines
        // with room for two give a count of 3 and the error, and nothing is copied.
        if (lines.size() > room)
            return HRESULT_FROM_WIN32(ERROR_INSUFFICIENT_BUFFER);
        std::ranges::copy(lines, metrics);
        return S_OK;
    }
    const TextLayout& Lines() const override { return m_layout; }

private:
    struct MarkedRange {
        bool isUnderline, on;
        DWRITE_TEXT_RANGE range;
    };
    HRESULT AddMark(const MarkedRange& mark)
    {
        // Kept in call order, because a later mark overrides an earlier one: underline on for {0,
        // 10}, then off for {3, 2}, must leave the same gap when repeated.
        m_marks.push_back(mark);
        Apply(mark);
        return S_OK;
    }
    void Apply(const MarkedRange& mark)
    {
        if (mark.isUnderline)
            m_layout.SetUnderline(mark.on, mark.range.startPosition, mark.range.length);
        else
            m_layout.SetStrikethrough(mark.on, mark.range.startPosition, mark.range.length);
    }
    void Changed() override
    {
        // The fresh layout knows nothing of earlier marks, hence the loop after it.
        m_layout = TextLayout(m_text, m_format, m_maxWidth, m_maxHeight);
        for (const MarkedRange& mark : m_marks)
            Apply(mark);
    }

    std::u16string m_text;
    float m_maxWidth;
    float m_maxHeight;
    TextLayout m_layout;
    std::vector<MarkedRange> m_marks;
};

// Has no content of its own; it gives callers an object to pass to SetTrimming.
class EllipsisSign final : public Counted<IDWriteInlineObject>
{
};

class WriteFactory final : public ComObject<IDWriteFactory>
{
public:
    HRESULT CreateTextFormat(const WCHAR* family, IDWriteFontCollection*, DWRITE_FONT_WEIGHT weight,
                             DWRITE_FONT_STYLE style, DWRITE_FONT_STRETCH, FLOAT size, const WCHAR*,
                             IDWriteTextFormat** result) override
    {
        *result = nullptr;
        if (!family || !(size > 0) || !std::isfinite(size))
            return E_INVALIDARG;
        TextFormat format;
        // Keeps the face's address, not a copy, so the face must outlive the formats and layouts
        // using it. Oblique and italic both ask for a slanted face.
        format.face = &host::FindFace(family, weight, style != DWRITE_FONT_STYLE_NORMAL);
        format.size = size;
        format.weight = weight;
        format.style = style;
        return Return(result, new FormatObject<IDWriteTextFormat>(format));
    }
    HRESULT GetGdiInterop(IDWriteGdiInterop** interop) override
    {
        *interop = nullptr;
        return E_NOTIMPL;
    }
    HRESULT CreateTextLayout(const WCHAR* string, UINT length, IDWriteTextFormat* format, FLOAT maxWidth,
                             FLOAT maxHeight, IDWriteTextLayout** result) override
    {
        *result = nullptr;
        // A null string is accepted with length 0 as empty text. The negated comparison refuses
        // NaN as well as negative sizes.
        if ((!string && length) || !format || !(maxWidth >= 0 && maxHeight >= 0))
            return E_INVALIDARG;
        return Return(result, new LayoutObject({string, length}, format->Format(), maxWidth, maxHeight));
    }
    HRESULT CreateEllipsisTrimmingSign(IDWriteTextFormat*, IDWriteInlineObject** sign) override
    {
        return Return(sign, new EllipsisSign);
    }
};

}

}

HRESULT DWriteCreateFactory(DWRITE_FACTORY_TYPE, REFIID iid, IUnknown** factory)
{
    // The factory type is ignored, so shared and isolated requests are treated alike.
    return platform::CreateComObject<platform::vector::WriteFactory>(iid, reinterpret_cast<void**>(factory));
}

static const platform::ModuleFunctions functions(u"DWrite.dll", {{"DWriteCreateFactory", &DWriteCreateFactory}});
