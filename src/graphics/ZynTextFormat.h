/*
 * Holds the description of a font and of the layout of its text, from which a native text object
 * can be made and dropped again. The inline setters fall into two groups: those that go through
 * Change call Destroy when the value really differs, while the layout and colour-font setters just
 * store it. The getters hand back the stored description and never touch the native object. An
 * object with no family and size 0 stands for the interface's own font.
 */
#pragma once
// A font, and how text is laid out in its rectangle.

#include "graphics/ZynGraphicsResource.h"

enum ZynTextAlignment { ZynTextLeading, ZynTextTrailing, ZynTextCenter };
enum ZynParagraphAlignment { ZynParagraphNear, ZynParagraphFar, ZynParagraphCenter };
enum ZynFontStyle { ZynFontNormal, ZynFontOblique, ZynFontItalic };

class CZynTextFormat : public CZynGraphicsResource
{
public:
    CZynTextFormat(); // the interface's own font
    CZynTextFormat(const CString& family, float size, int weight = FW_NORMAL, int style = ZynFontNormal,
                   LPCTSTR locale = nullptr, double scale = 1);
    explicit CZynTextFormat(const LOGFONT& logFont);
    CZynTextFormat(const CZynTextFormat& other);
    CZynTextFormat& operator=(const CZynTextFormat& other);

    void Create(const CString& family, float size, int weight = FW_NORMAL, int style = ZynFontNormal,
                LPCTSTR locale = nullptr, double scale = 1);
    void CreateFromLogFont(const LOGFONT& logFont);
    void ToLogFont(LOGFONT& logFont) const;

    void SetFontFamily(const CString& family);
    void SetFontSize(float size);
    void SetFontWeight(int weight);
    void SetFontStyle(int style);
    void SetUnderline(BOOL underline) { Change(m_underline, underline); }
    void SetStrikethrough(BOOL strikethrough) { Change(m_strikethrough, strikethrough); }
    // Stored without Destroy, so a native object that exists already survives the call. Text and
    // paragraph alignment, word wrap, clipping and colour fonts work the same way. A setting that
    // is built into the native object has to go through Change instead.
    void SetTrimming(BOOL trimming) { m_trimming = trimming; }
    // Bottom-aligned text stands with its baseline on the rectangle's bottom edge.
    void SetCompactBottomLine(BOOL compact) { Change(m_compactBottomLine, compact); }
    void SetBaselineAlignment(BOOL compact) { SetCompactBottomLine(compact); }
    // From the current or from the unscaled size; a factor of 1 goes back to the unscaled size.
    void ScaleFontSize(double factor, BOOL fromUnscaled = TRUE);
    void SetTextAlignment(int alignment) { m_textAlignment = alignment; }
    void SetParagraphAlignment(int alignment) { m_paragraphAlignment = alignment; }
    void SetWordWrap(BOOL wordWrap) { m_wordWrap = wordWrap; }
    void SetClip(BOOL clip) { m_clip = clip; }
    // The angle is compared as it stands, so going from 0 to 360 counts as a change and calls
    // Destroy although the direction is the same.
    void SetDrawingAngle(double degrees) { Change(m_angle, degrees); }
    void SetColorFonts(BOOL colorFonts) { m_colorFonts = colorFonts; }

    const CString& GetFontFamily() const { return m_family; }
    float GetFontSize() const { return m_size; } // negative when it came from a LOGFONT
    float GetUnscaledFontSize() const { return m_unscaledSize; }
    int GetFontWeight() const { return m_weight; }
    int GetFontStyle() const { return m_style; }
    const CString& GetFontLocale() const { return m_locale; }
    BOOL IsUnderline() const { return m_underline; }
    BOOL IsStrikethrough() const { return m_strikethrough; }
    BOOL IsTrimming() const { return m_trimming; }
    BOOL IsCompactBottomLine() const { return m_compactBottomLine; }
    int GetTextAlignment() const { return m_textAlignment; }
    int GetParagraphAlignment() const { return m_paragraphAlignment; }
    BOOL IsWordWrap() const { return m_wordWrap; }
    BOOL IsClip() const { return m_clip; }
    double GetDrawingAngle() const { return m_angle; } // degrees, counter-clockwise
    BOOL IsColorFonts() const { return m_colorFonts; }
    // Both conditions are needed: a family without a size, or a size without a family, is not the
    // default font.
    BOOL IsDefaultFont() const { return m_size == 0 && m_family.IsEmpty(); }

    BOOL IsEqual(const CZynTextFormat& other) const;
    bool operator==(const CZynTextFormat& other) const { return IsEqual(other); }
    void CopyFrom(const CZynTextFormat& other);

    BYTE GetCharSet() const; // of the locale
    static CString LocaleFromCharSet(BYTE charSet);

    void SerializeData(CArchive& archive) override;

private:
    // Both arguments must have exactly the same type, since Value is deduced from each of them; an
    // int passed for a float member would not compile.
    template <class Value>
    void Change(Value& member, Value value)
    {
        // Setting the same value again keeps the native object, so callers may repeat a setter
        // before each drawing at no cost.
        if (member == value)
            return;
        Destroy();
        member = value;
    }
    void CopyFields(const CZynTextFormat& other);

    CString m_family;
    float m_size = 0;
    // Kept beside m_size so that a new scale can start from it and repeated scaling need not add
    // up.
    float m_unscaledSize = 0;
    int m_weight = FW_NORMAL;
    int m_style = ZynFontNormal;
    CString m_locale;
    BOOL m_underline = FALSE;
    BOOL m_strikethrough = FALSE;
    BOOL m_trimming = FALSE;
    int m_textAlignment = ZynTextLeading;
    int m_paragraphAlignment = ZynParagraphNear;
    BOOL m_wordWrap = FALSE;
    BOOL m_compactBottomLine = FALSE;
    BOOL m_clip = FALSE;
    BOOL m_isFromLogFont = FALSE;
    double m_angle = 0;
    BOOL m_colorFonts = FALSE;
};
