#pragma once
// What a host attaches to the lines or characters of an editor: a bookmark, a colour. The editor keeps markers at their
// places while the text changes. Of a marker's colours nothing is stored.

#include "platform/platform.h"

class CZynEditMarker : public CObject
{
    DECLARE_SERIAL(CZynEditMarker)

public:
    enum Type : DWORD { Bookmark = 1, LineColor = 4, Hilite = 8, AllowedTypes = 0x1F };
    enum Position { Outside = 0, Inside = 1, Partly = 2 };

    CZynEditMarker() = default;
    CZynEditMarker(int nLine, DWORD dwType, UINT nPriority = 0, DWORD_PTR dwData = 0)
        : m_nLine(nLine), m_dwType(dwType), m_nPriority(nPriority), m_dwData(dwData)
    {
    }
    void Serialize(CArchive& ar) override;

    virtual CZynEditMarker* Assign(const CZynEditMarker* pOther);
    virtual void CopyFrom(const CZynEditMarker* pOther);
    virtual CZynEditMarker* Clone() const;
    virtual int IsInLineRange(int nFirst, int nLast) const;
    virtual int IsInOffsetRange(int, int) const { return Outside; }
    virtual void UpdateLineRange(int, int) {}   // these lines go, and with them a part of the marker's
    virtual void UpdateOffsetRange(int, int) {} // the same with characters, up to the second offset
    virtual BOOL CompareData(DWORD_PTR dwData) const { return m_dwData == dwData; }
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
    CZynLineColorMarker(int nLine, COLORREF clrText, COLORREF clrBack, int nExtraLines = 0, BOOL bFullLine = FALSE)
        : CZynEditMarker(nLine, LineColor), m_clrText(clrText), m_clrBack(clrBack), m_nExtraLines(nExtraLines),
          m_bFullLine(bFullLine)
    {
    }
    void CopyFrom(const CZynEditMarker* pOther) override;
    int IsInLineRange(int nFirst, int nLast) const override;
    void UpdateLineRange(int nFirst, int nLast) override;
    void GetColors(BOOL bDark, COLORREF& clrText, COLORREF& clrBack) const;

    COLORREF m_clrText = COLORREF(-1);
    COLORREF m_clrBack = COLORREF(-1);
    int m_nExtraLines = 0;
    BOOL m_bFullLine = FALSE;  // also behind the text
    BOOL m_bAdaptDark = FALSE; // turns its colours round on a dark background
};

class CZynHiliteMarker : public CZynEditMarker
{
    DECLARE_SERIAL(CZynHiliteMarker)

public:
    CZynHiliteMarker() { m_dwType = Hilite; }
    CZynHiliteMarker(int nStart, int nEnd, COLORREF clrText, COLORREF clrBack)
        : CZynEditMarker(-1, Hilite), m_nStart(nStart), m_nEnd(nEnd), m_clrText(clrText), m_clrBack(clrBack)
    {
    }
    void Serialize(CArchive& ar) override;
    void CopyFrom(const CZynEditMarker* pOther) override;
    int IsInOffsetRange(int nFirst, int nLast) const override;
    void UpdateOffsetRange(int nFirst, int nLast) override;

    int m_nStart = -1;
    int m_nEnd = -1;
    COLORREF m_clrText = COLORREF(-1);
    COLORREF m_clrBack = COLORREF(-1);
};
