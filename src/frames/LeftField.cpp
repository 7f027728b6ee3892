/*
 * Notes which field of a pane or bar has the focus, and puts the focus back there later. Find
 * gives the window to build the object from, or null when the focus is elsewhere; GoOn checks that
 * the view and the frame still fit before it moves anything. The window may have been destroyed in
 * between, so GetWindow looks for a substitute at each call.
 */
#include "frames/LeftField.h"

#include "bars/ZynDockingControlBar.h"
#include "bars/ZynMiniFrameWnd.h"
#include "core/WindowNesting.h"

// Of a toolbar or the like, not of a pane.
static BOOL IsFieldOnBar(CWnd* window)
{
    // Standard edit fields answer with this flag, push buttons don't.
    if (!window || !(window->SendMessage(WM_GETDLGCODE) & DLGC_WANTCHARS))
        return FALSE;
    CWnd* bar = window->GetParent();
    while (bar && bar->GetStyle() & WS_CHILD && !dynamic_cast<CZynControlBar*>(bar))
        bar = bar->GetParent();
    return dynamic_cast<CZynControlBar*>(bar) && !dynamic_cast<CZynDockingControlBar*>(bar);
}

LeftField::LeftField(CFrameWnd& frame, HWND focus)
    : m_field(focus), m_around(::GetParent(focus)), m_id(::GetDlgCtrlID(focus)),
      m_view(frame.GetActiveFrame()->GetActiveView())
{
}

HWND LeftField::Find(const CFrameWnd& frame)
{
    CWnd* const focus = CWnd::GetFocus();
    const auto* pane = WindowAround<CZynDockingControlBar>(AfxGetSafeHwnd(focus));
    // Real children only: a pane that floats in a window of its own doesn't count here.
    const BOOL isInPane = pane && frame.IsChild(focus) && frame.IsChild(pane);
    return isInPane || IsFieldOnBar(focus) ? focus->m_hWnd : nullptr;
}

LeftField LeftField::Renewed() const
{
    LeftField renewed = *this;
    if (const FocusedField now(m_field.window); now.end) // else it has forgotten
        renewed.m_field = now;
    return renewed;
}

HWND LeftField::GetWindow() const
{
    // Null, for the document, comes back as null. A destroyed window is replaced by a visible
    // child of the same parent with its ID, or else by that parent.
    if (!m_field.window || ::IsWindow(m_field.window))
        return m_field.window;
    HWND child = ::GetWindow(m_around, GW_CHILD);
    while (child && !(::GetDlgCtrlID(child) == m_id && ::IsWindowVisible(child)))
        child = ::GetWindow(child, GW_HWNDNEXT);
    return child ? child : m_around;
}

BOOL LeftField::IsDisabled() const
{
    // A window gets no input while one around it is disabled, so the first disabled one on the way
    // up decides.
    HWND window = GetWindow();
    while (window && ::IsWindowEnabled(window))
        window = ::GetParent(window);
    return window != nullptr;
}

void LeftField::GoOn(CFrameWnd& frame, const CWnd* from) const
{
    FocusedField field = m_field;
    field.window = GetWindow();
    CFrameWnd* const active = frame.GetActiveFrame();
    if (!::IsWindowVisible(field.window) || active->GetActiveView() != m_view) // a document was opened
        return;
    // Another pane stands for a document now, which has no view either.
    const auto* document = dynamic_cast<CMDIChildWnd*>(CWnd::FromHandle(field.window)->GetParentFrame());
    const BOOL isCovered = document && document != active;
    // A floating bar that he leaves for the frame doesn't get him back.
    const BOOL isFloating = !dynamic_cast<const CZynMiniFrameWnd*>(from) &&
                            ::GetWindow(::GetAncestor(field.window, GA_ROOT), GW_OWNER) == frame.m_hWnd;
    if (!isCovered && (isFloating || ::IsChild(frame, field.window)))
        field.GoOn();
}
