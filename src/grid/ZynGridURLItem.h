#pragma once
// A text that opens an address.

#include "grid/ZynGridItem.h"

class CZynGridURLItem : public CZynGridItem
{
    DECLARE_SERIAL(CZynGridURLItem)

public:
    CZynGridURLItem();

    void SetURL(LPCTSTR address); // empty: the text itself
    CString GetURL() const { return m_strURL; }
    CString GetAddress(); // what a click opens; empty: nothing that may be opened

    BOOL CanSpillText() override { return FALSE; }
    void CopyFrom(const CZynGridItem& source) override;
    COLORREF OnFillBackground(CDC* dc, CRect rect) override;
    BOOL OnSetCursor() override;
    BOOL RelayMouseMessage(UINT message, CPoint point) override;
    BOOL OnEdit(LPPOINT point) override;
    void ReadFromArchive(CArchive& archive, BOOL skip) override;
    void WriteToArchive(CArchive& archive) override;

protected:
    CString m_strURL;
};
