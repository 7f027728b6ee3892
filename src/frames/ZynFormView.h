/*
 * Declares a form view that ties two helpers together, both given the view by its constructors:
 * m_Support, open to derived classes, and the private m_ScrollBars. WindowProc sends a message to
 * the support and then to the scroll bars, and CFormView gets what is left. Derived classes pass a
 * template to a protected constructor and place things of their own in OnLayout.
 */
#pragma once
// A view made of a dialog's controls, with all that dialogs of the library can do.

#include "controls/ZynNcScrollBars.h"
#include "core/ZynDialogHost.h"
#include "core/ZynGestures.h"
#include "dialogs/ZynDialogSupport.h"

class CZynFormView : public CFormView, public CZynDialogHost, public CZynGestureHandler
{
    DECLARE_DYNAMIC(CZynFormView)

public:
    CZynDialogSupport* GetDialogSupport() override { return &m_Support; }
    CFont* GetHostFont(int kind, const CString& face) override { return m_Support.GetDerivedFont(kind, face); }
    void AdjustLayoutRect(CRect& rect) override;

    void SetThemedLook(BOOL on = TRUE, const CList<int, int>* excludedIds = nullptr);
    void EnableControlsLayout(BOOL enable = TRUE, CRuntimeClass* layoutClass = nullptr);

    BOOL PreTranslateMessage(MSG* msg) override;
    void OnInitialUpdate() override;
    BOOL OnGesturePan(const CPoint& fromPoint, const CPoint& toPoint, CSize& overPanSize) override;

    BOOL m_bScrollToFocus = TRUE; // keys that move the focus bring its control into view
    // When TRUE, OnEraseBkgnd puts fill, image, group boxes and markers together in a memory DC,
    // so the steps in between don't show.
    BOOL m_bBufferedErase = FALSE;

protected:
    explicit CZynFormView(LPCTSTR templateName) : CFormView(templateName), m_Support(this), m_ScrollBars(*this) {}
    explicit CZynFormView(UINT idTemplate) : CFormView(idTemplate), m_Support(this), m_ScrollBars(*this) {}

    virtual void OnLayout() {} // after each change of size
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    void OnActivateView(BOOL activate, CView* activateView, CView* deactiveView) override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg LRESULT OnInitDialogMessage(WPARAM wParam, LPARAM lParam);
    afx_msg HBRUSH OnCtlColor(CDC* dc, CWnd* window, UINT ctlColor);
    afx_msg BOOL OnEraseBkgnd(CDC* dc);
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg LRESULT OnScrollOnChangeFocus(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChangedBefore(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChangedAfter(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGesture(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

    CZynDialogSupport m_Support;

private:
    // Those of the theme
    class ScrollBars : public CZynNcScrollBars
    {
    public:
        explicit ScrollBars(CZynFormView& view) : CZynNcScrollBars(&view), m_view(view) { m_bDrawViewBorder = TRUE; }
        // Goes straight to CFormView: through the virtual WindowProc the message would come back
        // to these scroll bars without end.
        LRESULT OwnerWindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
        {
            return m_view.CFormView::WindowProc(message, wParam, lParam);
        }
        BOOL OnFillScrollBarArea(CDC* dc, CRect rect, BOOL horz, COLORREF* thumb) override;

    private:
        CZynFormView& m_view;
    };

    void EraseInto(CDC* dc);

    ScrollBars m_ScrollBars;

    // Set by the first OnInitialUpdate and not taken back, so the support is set up once.
    BOOL m_bInitialized = FALSE;
    // Holds a value only between the two DPI messages, before and after the parent's change.
    CPoint m_ptSavedScroll{0, 0};
};
