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

    BOOL CanSpillText() override { return FALSE; }

protected:
    CString m_strURL;
};
