#include "planner/ZynAppointmentEdit.h"

#include "bars/toolbars/MenuKeys.h"
#include "core/ZynWindowGuard.h"
#include "planner/ZynAppointment.h"
#include "planner/ZynPlannerManagerCtrl.h"
#include "planner/ZynPlannerManagerView.h"
#include "planner/ZynPlannerPrint.h"
#include "planner/ZynPlannerView.h"
#include "theme/ZynVisualManager.h"

BEGIN_MESSAGE_MAP(CZynAppointmentEdit, CEdit)
ON_CONTROL_REFLECT(EN_KILLFOCUS, &CZynAppointmentEdit::OnKillFocus)
ON_WM_CTLCOLOR_REFLECT()
END_MESSAGE_MAP()

CZynAppointmentEdit::~CZynAppointmentEdit()
{
    if (m_pAppointment) // its window went with the planner's
        m_pAppointment->m_pEdit = nullptr;
}

BOOL CZynAppointmentEdit::FindPlace(CZynAppointment* appointment, CWnd* planner)
{
    if (!appointment->GetEditRect(COleDateTime()).IsRectEmpty())
        return TRUE;
    const CZynAppointmentGuard alive(appointment);
    const CZynWindowGuard window(planner);
    planner->UpdateWindow(); // drawing finds it out
    if (!alive || !window.IsAlive())
        return FALSE;
    appointment->SetEditRectFromFirstPiece();
    return !appointment->GetEditRect(COleDateTime()).IsRectEmpty();
}

BOOL CZynAppointmentEdit::PreTranslateMessage(MSG* msg)
{
    if (CEdit::PreTranslateMessage(msg))
        return TRUE;
    const BOOL ends = msg->message == WM_KEYDOWN && m_pAppointment && !AreKeysForMenu(m_hWnd) &&
                      (msg->wParam == VK_TAB || msg->wParam == VK_RETURN || msg->wParam == VK_ESCAPE);
    if (!ends)
        return FALSE;
    const BOOL wasTaken = m_bGoesOn && m_strFirst != m_pAppointment->GetDescription();
    if (msg->wParam == VK_ESCAPE && wasTaken)
        SetWindowText(m_strFirst);
    return m_pAppointment->EndEdit(msg->wParam == VK_ESCAPE && !wasTaken); // this object is gone now
}

// Of a document's view, which takes the typed text when that is saved meanwhile.
static BOOL IsLeftForOtherProgram(const CWnd& edit)
{
    const auto* view = dynamic_cast<CZynPlannerManagerView*>(edit.GetParent()->GetParent());
    if (!view || !view->GetDocument() || !edit.IsWindowVisible())
        return FALSE;
    return ::GetFocus() ? ::GetFocus() == view->m_hWnd : !::GetForegroundWindow(); // the view gives it back
}

void CZynAppointmentEdit::OnKillFocus()
{
    if (!m_pAppointment)
        return;
    auto* planner = dynamic_cast<CZynPlannerManagerCtrl*>(GetParent());
    if (IsLeftForOtherProgram(*this)) {
        if (!::GetFocus())
            SetFocus(); // gets it when the user comes back, who goes on typing
    } else if (planner && planner->GetCurrentView() && IsTypingInterrupted(*this)) {
        planner->InterruptEdit(*planner->GetCurrentView());
    } else {
        m_pAppointment->EndEdit(FALSE);
    }
}

HBRUSH CZynAppointmentEdit::CtlColor(CDC* dc, UINT)
{
    COLORREF text = 0, back = 0;
    HBRUSH brush = Theme().GetEditCtlColors(this, text, back);
    dc->SetTextColor(text);
    dc->SetBkColor(back);
    return brush;
}

// --- What an appointment has to do with windows

CEdit* CZynAppointment::GetEdit() const
{
    return m_pEdit;
}

BOOL CZynAppointment::BeginEdit(CWnd* parent)
{
    if (!parent || !m_bSelected || m_pEdit)
        return FALSE;
    CEdit* edit = CreateEdit(parent);
    if (!edit)
        return FALSE;
    const CZynWindowGuard window(edit);
    edit->SetWindowText(m_strDescription);
    if (!window.IsAlive())
        return FALSE;
    edit->SetSel(0, -1);
    return TRUE;
}

CEdit* CZynAppointment::CreateEdit(CWnd* parent)
{
    if (!parent || m_pEdit)
        return nullptr;
    const CRect& rect = m_View.single.editRect;
    const auto* control = DYNAMIC_DOWNCAST(CZynPlannerManagerCtrl, parent);
    const CZynPlannerView* view = control ? control->GetCurrentView() : nullptr;
    const BOOL multiLine = view && view->GetRowHeight() < rect.Height();
    auto* edit = new CZynAppointmentEdit(this);
    if (!edit->Create(WS_CHILD | WS_VISIBLE | (multiLine ? ES_MULTILINE | ES_AUTOVSCROLL : ES_AUTOHSCROLL), rect,
                      parent, CZynAppointmentEdit::ChildId))
        return nullptr;
    m_pEdit = edit;
    edit->SendMessage(WM_SETFONT, parent->SendMessage(WM_GETFONT), TRUE);
    const CZynAppointmentGuard alive(this);
    edit->SetFocus();
    return alive ? m_pEdit : nullptr; // whoever loses the focus may have closed it
}

void CZynAppointment::DestroyEdit()
{
    if (CZynAppointmentEdit* edit = std::exchange(m_pEdit, nullptr)) {
        edit->Detach();
        edit->DestroyWindow();
    }
}

BOOL CZynAppointment::EndEdit(BOOL cancel)
{
    if (!m_pEdit)
        return FALSE;
    CString text;
    m_pEdit->GetWindowText(text);
    CWnd* parent = m_pEdit->GetParent();
    const HWND parentWindow = AfxGetSafeHwnd(parent);
    const BOOL hadFocus = ::GetFocus() == AfxGetSafeHwnd(m_pEdit);
    const CZynAppointmentGuard alive(this);
    DestroyEdit(); // first: whatever the host does now must not end the edit once more
    if (alive && !cancel && text != m_strDescription) {
        const CString oldText = std::exchange(m_strDescription, text);
        const BOOL wasException = m_bException;
        m_bException |= m_bClone;
        auto* control = ::IsWindow(parentWindow) ? DYNAMIC_DOWNCAST(CZynPlannerManagerCtrl, parent) : nullptr;
        if (control && !control->UpdateAppointment(this, m_dtStart, FALSE, FALSE) && alive) {
            m_strDescription = oldText;
            m_bException = wasException;
        }
    }
    if (::IsWindow(parentWindow)) {
        ::RedrawWindow(parentWindow, nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW);
        if (hadFocus)
            ::SetFocus(parentWindow);
    }
    return TRUE;
}

void CZynAppointment::OnDraw(CDC* dc, CZynPlannerView* view)
{
    if (!dc || !dc->GetSafeHdc() || !view)
        return;
    if (m_View.pieces.empty()) {
        if (m_View.single.visible && !m_View.single.rect.IsRectEmpty()) {
            m_View.single.flags = CZynAppointmentPiece::StartsHere | CZynAppointmentPiece::EndsHere;
            view->OnDrawAppointment(dc, this, m_View.single);
        }
        return;
    }
    for (CZynAppointmentViewPiece& piece : m_View.pieces) {
        if (piece.visible)
            view->OnDrawAppointment(dc, this, piece);
    }
}

void CZynAppointment::OnDraw(CDC* dc, CZynPlannerView* view, const COleDateTime& date)
{
    const int piece = m_View.Find(date);
    if (piece < 0)
        OnDraw(dc, view);
    else if (dc && dc->GetSafeHdc() && view && m_View.pieces[piece].visible)
        view->OnDrawAppointment(dc, this, m_View.pieces[piece]);
}

void CZynAppointment::OnPrint(CDC* dc, CZynPlannerPrint& page)
{
    if (!dc || !dc->GetSafeHdc())
        return;
    if (m_Print.pieces.empty() && m_Print.single.visible && !m_Print.single.rect.IsRectEmpty()) {
        m_Print.single.flags = CZynAppointmentPiece::StartsHere | CZynAppointmentPiece::EndsHere;
        page.OnDrawAppointment(dc, this, m_Print.single);
    }
    for (CZynAppointmentPiece& piece : m_Print.pieces) {
        if (piece.visible)
            page.OnDrawAppointment(dc, this, piece);
    }
}
