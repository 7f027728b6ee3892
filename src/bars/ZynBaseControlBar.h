#pragma once
#include "platform/platform.h"

// The base of every bar: what a theme must know of it.
class CZynBaseControlBar : public CWnd
{
    DECLARE_DYNAMIC(CZynBaseControlBar)

public:
    DWORD GetBarStyle() const { return m_dwBarStyle; }
    // A bar in a dialog takes the colours of buttons, unless it was told to keep its own.
    BOOL UsesDialogColors() const { return m_bInDialog && !m_bKeepBarColors; }

    // A bar that draws its own border answers TRUE.
    virtual BOOL OnDrawBorder(CDC* dc, CRect& rect) { return FALSE; }
    virtual BOOL HasFlatBorder() const { return TRUE; }
    virtual void OnDrawCaptionText(CDC* dc, const CString& text, CRect rect);

    DWORD m_dwBarStyle = 0; // CBRS_ bits
    BOOL m_bInDialog = FALSE;
    BOOL m_bKeepBarColors = FALSE;
};
