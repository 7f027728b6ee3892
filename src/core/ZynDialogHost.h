#pragma once
// What dialogs, property sheets and pages, form views and dialog bars of the library answer to the controls on them and
// to their support object.

#include "platform/platform.h"

class CZynDialogSupport;

class CZynDialogHost
{
public:
    virtual ~CZynDialogHost() = default;

    // Null for other windows. One that isn't of the library may have its host beside it, as this property.
    static constexpr LPCWSTR Property = u"ZynDialogHost";
    static CZynDialogHost* Of(const CWnd* window)
    {
        auto* host = const_cast<CZynDialogHost*>(dynamic_cast<const CZynDialogHost*>(window));
        return host || !window || !window->m_hWnd ? host
                                                  : static_cast<CZynDialogHost*>(::GetPropW(window->m_hWnd, Property));
    }

    virtual CZynDialogSupport* GetDialogSupport() = 0;
    // A font of that kind (CZynDpiMetrics::FontKind) as high as the dialog's own; null when the dialog has none.
    virtual CFont* GetHostFont(int kind, const CString& face) = 0;

    virtual BOOL GetLookOption() { return FALSE; }  // combo and list boxes are drawn by the theme too
    virtual BOOL GetFrameOption() { return FALSE; } // the window keeps its caption style while the theme draws it
    virtual BOOL IsLightBox() { return FALSE; }
    // The client area becomes that in which controls are laid out: without headers, with what is scrolled away.
    virtual void AdjustLayoutRect(CRect& rect) {}
    // Puts the window where it was the last time; FALSE leaves it where it is.
    virtual BOOL RestorePlacement(const WINDOWPLACEMENT* placement);
};
