/*
 * Puts a planner control into an MFC view and connects the two. OnCreate has to come first: it
 * settles the class of the control and creates its window, and most other methods do nothing until
 * that window exists. Size, focus, edit commands and the steps of a print job go down to the
 * control. Its notifications come up through OnWndMsg, where OnPlannerMessage turns the known ones
 * into handler calls and the results into the answers that the control waits for; everything else
 * goes on to CView.
 */
#include "planner/ZynPlannerManagerView.h"

#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "frames/ZynPrintPreviewView.h"
#include "frames/ZynPrintSettings.h"
#include "planner/ZynAppointmentEdit.h"
#include "planner/ZynPlannerView.h"
#include "platform/mfc/DocumentMessages.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynPlannerManagerView, CView)

BEGIN_MESSAGE_MAP(CZynPlannerManagerView, CView)
ON_WM_CREATE()
ON_WM_ERASEBKGND()
ON_WM_SIZE()
ON_WM_SETFOCUS()
ON_WM_NCPAINT()
ON_COMMAND(ID_EDIT_COPY, &CZynPlannerManagerView::OnEditCopy)
ON_COMMAND(ID_EDIT_CUT, &CZynPlannerManagerView::OnEditCut)
ON_COMMAND(ID_EDIT_PASTE, &CZynPlannerManagerView::OnEditPaste)
ON_UPDATE_COMMAND_UI(ID_EDIT_COPY, &CZynPlannerManagerView::OnUpdateEditCopy)
ON_UPDATE_COMMAND_UI(ID_EDIT_CUT, &CZynPlannerManagerView::OnUpdateEditCut)
ON_UPDATE_COMMAND_UI(ID_EDIT_PASTE, &CZynPlannerManagerView::OnUpdateEditPaste)
ON_COMMAND(ID_FILE_PRINT, &CZynPlannerManagerView::OnFilePrint)
ON_COMMAND(ID_FILE_PRINT_DIRECT, &CZynPlannerManagerView::OnFilePrint)
ON_COMMAND(ID_FILE_PRINT_PREVIEW, &CZynPlannerManagerView::OnFilePrintPreview)
ON_MESSAGE(WM_STOREWRITTEN, &CZynPlannerManagerView::OnStoreWritten)
ON_MESSAGE(WM_TIMECHANGE, &CZynPlannerManagerView::OnTimeChange)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynPlannerManagerView::OnChangeVisualManager)
END_MESSAGE_MAP()

CZynPlannerManagerView::CZynPlannerManagerView() = default;
CZynPlannerManagerView::~CZynPlannerManagerView() = default;

int CZynPlannerManagerView::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CView::OnCreate(createStruct) == -1)
        return -1;
    // Takes effect only if m_pManagerRTC is set before the window is created. A class that isn't
    // derived from the control is ignored, since the cast checks nothing itself, and the control
    // stays as it was.
    if (m_pManagerRTC && m_pManagerRTC->IsDerivedFrom(RUNTIME_CLASS(CZynPlannerManagerCtrl)))
        m_pWndManager.reset(static_cast<CZynPlannerManagerCtrl*>(m_pManagerRTC->CreateObject()));
    // Created without a size, which comes with the first OnSize. The -1 makes the creation of the
    // view fail as well.
    return GetManagerCtrl().Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 0, 0), this, 0) ? 0 : -1;
}

void CZynPlannerManagerView::OnSize(UINT type, int cx, int cy)
{
    CView::OnSize(type, cx, cy);
    // A size message can arrive while the control has no window yet.
    if (GetManagerCtrl().GetSafeHwnd())
        GetManagerCtrl().MoveWindow(0, 0, cx, cy);
}

void CZynPlannerManagerView::OnSetFocus(CWnd* oldWnd)
{
    CView::OnSetFocus(oldWnd);
    if (!GetManagerCtrl().GetSafeHwnd())
        return;
    // A text stays open while the user is in another program.
    CWnd* edit = GetManagerCtrl().GetDlgItem(CZynAppointmentEdit::ChildId);
    (edit ? edit : &GetManagerCtrl())->SetFocus();
}

void CZynPlannerManagerView::OnNcPaint()
{
    if (!CZynCommonTools::GetBorderType(this)) {
        Default();
        return;
    }
    CZynVisualManager& theme = *CZynVisualManager::GetInstance();
    // The border for the focused view is tried first. If the option is off or the theme doesn't
    // draw it, the plain border is drawn.
    if (!CZynCommonTools::IsFocusedViewHighlighted(this) || !theme.DrawViewBorder(this))
        theme.DrawControlNcBorder(this);
}

int CZynPlannerManagerView::HitTest(CPoint point)
{
    // The point needs no conversion, because OnSize keeps the control at 0, 0 of the client area:
    // 10, 20 is the same spot in both windows.
    return GetManagerCtrl().HitTest(point);
}

// --- Commands

void CZynPlannerManagerView::OnEditCopy()
{
    // Asked here as well, because code may call the handler without a menu item that was updated
    // before.
    if (GetManagerCtrl().IsCopyEnabled())
        GetManagerCtrl().Copy();
}

void CZynPlannerManagerView::OnEditCut()
{
    if (GetManagerCtrl().IsCutEnabled())
        GetManagerCtrl().Cut();
}

void CZynPlannerManagerView::OnEditPaste()
{
    if (GetManagerCtrl().IsPasteEnabled())
        GetManagerCtrl().Paste(CZynCommonTools::GetNullDate());
}

void CZynPlannerManagerView::OnUpdateEditCopy(CCmdUI* cmdUI)
{
    // The window is checked first, so a control without one is not asked and the item is simply
    // disabled.
    cmdUI->Enable(GetManagerCtrl().GetSafeHwnd() && GetManagerCtrl().IsCopyEnabled());
}

void CZynPlannerManagerView::OnUpdateEditCut(CCmdUI* cmdUI)
{
    cmdUI->Enable(GetManagerCtrl().GetSafeHwnd() && GetManagerCtrl().IsCutEnabled());
}

void CZynPlannerManagerView::OnUpdateEditPaste(CCmdUI* cmdUI)
{
    cmdUI->Enable(GetManagerCtrl().GetSafeHwnd() && GetManagerCtrl().IsPasteEnabled());
}

// --- Printing

void CZynPlannerManagerView::OnFilePrintPreview()
{
    RunPrintPreview(this);
}

LRESULT CZynPlannerManagerView::OnStoreWritten(WPARAM, LPARAM)
{
    // Before the loop, so that an update which this causes has its posted message taken from the
    // queue as well.
    if (CZynPlannerView* planner = GetManagerCtrl().GetCurrentView())
        GetManagerCtrl().InterruptEdit(*planner); // the user goes on after it is saved
    // Told afterwards, a host that marks its document as changed would close it without a question, or ask about what
    // has just been saved.
    const UINT changed = ZYN_PLANNER_UPDATED_ALL_APPOINTMENTS;
    MSG msg;
    // The handle is kept in a local variable because a handler may destroy the view. PeekMessage
    // then fails for the old handle and the loop ends, while a null handle would fetch the
    // messages of other windows of the thread. The equal limits let only this one message through,
    // so all others keep waiting.
    for (const HWND view = m_hWnd; ::PeekMessageW(&msg, view, changed, changed, PM_REMOVE);)
        ::DispatchMessageW(&msg);
    return 0;
}

BOOL CZynPlannerManagerView::OnPreparePrinting(CPrintInfo* info)
{
    // FALSE ends the print job before a page object is made.
    if (!GetManagerCtrl().GetSafeHwnd())
        return FALSE;
    // The page gets the print info first, and PrepareViewPrinting goes on with what it has set
    // there.
    GetManagerCtrl().OnPreparePrinting(info, nullptr);
    return PrepareViewPrinting(this, info);
}

void CZynPlannerManagerView::OnBeginPrinting(CDC* dc, CPrintInfo* info)
{
    if (GetManagerCtrl().GetSafeHwnd())
        GetManagerCtrl().OnBeginPrinting(dc, info);
}

void CZynPlannerManagerView::OnPrint(CDC* dc, CPrintInfo* info)
{
    if (GetManagerCtrl().GetSafeHwnd())
        GetManagerCtrl().OnPrint(dc, info);
}

void CZynPlannerManagerView::OnEndPrinting(CDC* dc, CPrintInfo* info)
{
    if (GetManagerCtrl().GetSafeHwnd())
        GetManagerCtrl().OnEndPrinting(dc, info);
}

// --- Messages that the planner's window doesn't get by itself

LRESULT CZynPlannerManagerView::OnTimeChange(WPARAM wParam, LPARAM lParam)
{
    return GetManagerCtrl().GetSafeHwnd() ? GetManagerCtrl().SendMessage(WM_TIMECHANGE, wParam, lParam) : 0;
}

LRESULT CZynPlannerManagerView::OnChangeVisualManager(WPARAM wParam, LPARAM lParam)
{
    // Sent and not posted, so the planner has handled the change when this returns.
    if (GetManagerCtrl().GetSafeHwnd())
        GetManagerCtrl().SendMessage(ZYLM_CHANGEVISUALMANAGER, wParam, lParam);
    return 0;
}

// --- What the planner tells

LRESULT CZynPlannerManagerView::OnAddAppointment(CZynAppointment* appointment)
{
    // Runs before the storage has the appointment, because AddAppointment sends its message first.
    // The 0 agrees to the addition; -1 would stop it.
    OnAppointmentAdded(appointment);
    return 0;
}

BOOL CZynPlannerManagerView::OnWndMsg(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    LRESULT answer = 0;
    // Comes before the message map of the view. The answer starts at 0, so a message whose handler
    // returns nothing counts as consent.
    if (!OnPlannerMessage(message, wParam, lParam, answer))
        return CView::OnWndMsg(message, wParam, lParam, result);
    if (result)
        *result = answer;
    return TRUE;
}

BOOL CZynPlannerManagerView::OnPlannerMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& answer)
{
    // Handlers that return TRUE for yes are turned round for the selection and the begin of an
    // operation: TRUE becomes 0 and FALSE becomes -1, because the control takes any nonzero answer
    // to these two as a refusal.
    constexpr LRESULT Refused = -1;
    // The same lParam is read here as a pointer and below as a point, and each branch uses only
    // the reading that fits its message. The pointer can be null, as for an updated occurrence
    // that is about to be made anew.
    auto* appointment = reinterpret_cast<CZynAppointment*>(lParam);
    // The casts to short keep the sign: a low word of 0xFFFB is -5 and not 65531, as for a point
    // left of the window.
    const int x = short(LOWORD(lParam)), y = short(HIWORD(lParam));

    if (message == ZYN_PLANNER_ADD_APPOINTMENT)
        answer = OnAddAppointment(appointment);
    else if (message == ZYN_PLANNER_BEFORE_UPDATE_APPOINTMENT)
        answer = OnBeforeUpdateAppointment(appointment);
    else if (message == ZYN_PLANNER_UPDATE_APPOINTMENT)
        OnUpdateAppointment(appointment);
    else if (message == ZYN_PLANNER_UPDATED_ALL_APPOINTMENTS)
        OnUpdateAllAppointments();
    else if (message == ZYN_PLANNER_REMOVE_APPOINTMENT)
        answer = OnRemoveAppointment(appointment);
    else if (message == ZYN_PLANNER_REMOVE_ALL_APPOINTMENTS)
        OnRemoveAllAppointments();
    else if (message == ZYN_PLANNER_BEFORE_SELECT_APPOINTMENT)
        answer = OnBeforeSelectAppointment(appointment, BOOL(wParam)) ? 0 : Refused;
    else if (message == ZYN_PLANNER_SELECT_APPOINTMENT)
        OnSelectAppointment(appointment, BOOL(wParam));
    else if (message == ZYN_PLANNER_TYPE_CHANGED)
        OnTypeChanged(int(wParam), int(lParam));
    else if (message == ZYN_PLANNER_DATE_CHANGED)
        OnDateChanged();
    else if (message == ZYN_PLANNER_RESOURCEID_CHANGED)
        OnResourceIDChanged();
    else if (message == ZYN_PLANNER_LBUTTONDBLCLK)
        OnPlannerLButtonDblClk(UINT(wParam), x, y);
    else if (message == ZYN_PLANNER_KEYDOWN)
        OnPlannerKeyDown(UINT(wParam), LOWORD(lParam), HIWORD(lParam));
    else if (message == ZYN_PLANNER_ICONUPDOWN_CLICK)
        answer = OnIconUpDownClick(wParam == CZynPlannerHit::UpIcon) != FALSE;
    else if (message == ZYN_PLANNER_DAYCAPTION_CLICK)
        answer = OnDayCaptionClick() != FALSE;
    else if (message == ZYN_PLANNER_WEEKCAPTION_CLICK)
        answer = OnWeekCaptionClick() != FALSE;
    else if (message == ZYN_PLANNER_DROP_APPOINTMENTS)
        OnDropAppointments();
    else if (message == ZYN_PLANNER_DRAG_APPOINTMENTS)
        OnDragAppointments(DROPEFFECT(wParam));
    else if (message == ZYN_PLANNER_BEGIN_CHANGE_OPERATION)
        answer = OnBeginChangeOperation(int(wParam)) ? 0 : Refused;
    else if (message == ZYN_PLANNER_END_CHANGE_OPERATION)
        OnEndChangeOperation(int(wParam), BOOL(lParam));
    else
        return FALSE;
    return TRUE;
}
