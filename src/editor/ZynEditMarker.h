#pragma once
// What a host attaches to the lines or characters of an editor: a bookmark, a colour. The editor keeps markers at their
// places while the text changes. Of a marker's colours nothing is stored.

#include "drawing/NoColor.h"
#include "platform/platform.h"

class CZynEditMarker : public CObject
{
    DECLARE_SERIAL(CZynEditMarker)

public:
    enum Type : DWORD { Bookmark = 1, LineColor = 4, Hilite = 8, AllowedTypes = 0x1F };
    enum Position { Outside = 0, Inside = 1, Partly = 2 };

    CZynEditMarker() = default;
    CZynEditMarker(int line, DWORD type, UINT priority = 0, DWORD_PTR data = 0)
        : m_nLine(line), m_dwType(type), m_nPriority(priority), m_dwData(data)
    {
    }
    void Serialize(CArchive& ar) override;

    virtual CZynEditMarker* Assign(const CZynEditMarker* other);
    virtual void CopyFrom(const CZynEditMarker* other);
    virtual CZynEditMarker* Clone() const;
    virtual int IsInLineRange(int first, int last) const;
    virtual int IsInOffsetRange(int, int) const { return Outside; }
    virtual void UpdateLineRange(int, int) {}   // these lines go, and with them a part of the marker's
    virtual void UpdateOffsetRange(int, int) {} // the same with characters, up to the second offset
    virtual BOOL CompareData(DWORD_PTR data) const { return m_dwData == data; }
    virtual void CopyData(DWORD_PTR) {}
    virtual void SerializeData(CArchive& ar);

    int m_nLine = -1;
    DWORD m_dwType = DWORD(-1);
    UINT m_nPriority = 0;
    DWORD_PTR m_dwData = 0; // the host's; 32 bits of it are stored
};

class CZynLineColorMarker : public CZynEditMarker
{
    DECLARE_SERIAL(CZynLineColorMarker)

public:
    CZynLineColorMarker() { m_dwType = LineColor; }
    CZynLineColorMarker(int line, COLORREF textColor, COLORREF backColor, int extraLines = 0, BOOL fullLine = FALSE)
        : CZynEditMarker(line, LineColor), m_clrText(textColor), m_clrBack(backColor), m_nExtraLines(extraLines),
          m_bFullLine(fullLine)
    {
    }
    void CopyFrom(const CZynEditMarker* other) override;
    int IsInLineRange(int first, int last) const override;
    void UpdateLineRange(int first, int last) override;
    void GetColors(BOOL dark, COLORREF& textColor, COLORREF& backColor) const;

    COLORREF m_clrText = NoColor;
    COLORREF m_clrBack = NoColor;
    int m_nExtraLines = 0;
    BOOL m_bFullLine = FALSE;  // also behind the text
    BOOL m_bAdaptDark = FALSE; // turns its colours round on a dark background
};

class CZynHiliteMarker : public CZynEditMarker
{
    DECLARE_SERIAL(CZynHiliteMarker)

public:
    CZynHiliteMarker() { m_dwType = Hilite; }
    CZynHiliteMarker(int start, int end, COLORREF textColor, COLORREF backColor)
        : CZynEditMarker(-1, Hilite), m_nStart(start), m_nEnd(end), m_clrText(textColor), m_clrBack(backColor)
    {
    }
    void Serialize(CArchive& ar) override;
    void CopyFrom(const CZynEditMarker* other) override;
    int IsInOffsetRange(int first, int last) const override;
    void UpdateOffsetRange(int first, int last) override;

    int m_nStart = -1;
    int m_nEnd = -1;
    COLORREF m_clrText = NoColor;
    COLORREF m_clrBack = NoColor;
};
