#pragma once
// The 2010 look: the 2007 look with flat panels on one page, its own styles, and the backstage view.

#include "theme/ZynVisualManager2007.h"

class CZynVisualManager2010 : public CZynVisualManager2007
{
    DECLARE_DYNCREATE(CZynVisualManager2010)

public:
    enum { Blue, Silver, Black }; // the other order than in 2007

    explicit CZynVisualManager2010(BOOL temporary = FALSE);

    static BOOL SetStyle(int style, int reserved = 0); // as in the base
    static int GetStyle() { return m_nStyle2010; }
    static void CleanStyle();
    static CString GetStyleResourceID(int style);

    BOOL ReadVersionSection(const CString& text) override;
    BOOL ReadRibbonSection(const CString& text) override;
    void SetupColors() override;

protected:
    static inline int m_nStyle2010 = Silver;
};
