// What screen readers see: a list, or a table, of the appointments that are shown, or of each of their pieces.

#include "planner/ZynPlannerManagerCtrl.h"
#include "planner/ZynPlannerView.h"

// --- Children by their numbers, which begin with 1

int CZynPlannerManagerCtrl::GetAccessibleIndex(int childId, int* firstChild) const
{
    // Zero is CHILDID_SELF, the control itself, and gets -1 just as a negative number does.
    if (childId <= 0)
        return -1;
    // Without AccPieces child and appointment go one to one. The index isn't compared with the end
    // of the array here, GetAccessibleAppointment does that, and firstChild keeps the value that
    // the caller gave it.
    if (!(m_dwAccFlags & AccPieces))
        return childId - 1;
    int first = 1;
    for (INT_PTR i = 0; i < m_arQueryApps.GetSize(); ++i) {
        const int count = GetAccessiblePieceCount(m_arQueryApps[i]);
        // With piece counts 1, 3 and 1, child 3 fails 3 < 2, then passes 3 < 2 + 3: it belongs to
        // index 1, and firstChild becomes 1, the number of children before that appointment.
        if (childId < first + count) {
            if (firstChild)
                *firstChild = first - 1;
            return int(i);
        }
        first += count;
    }
    return -1;
}

// Never less than 1, so an appointment without pieces still has a number. The lookups in both
// directions and GetAccChildCount all count with this method; if one of them counted otherwise,
// the numbers would point to the wrong appointments.
int CZynPlannerManagerCtrl::GetAccessiblePieceCount(const CZynAppointment* appointment) const
{
    const BOOL byPieces = appointment && (m_dwAccFlags & AccPieces);
    return byPieces ? std::max(int(appointment->GetViewPieces().size()), 1) : 1;
}

// The way back from GetAccessibleIndex: the number of the appointment's first piece. For one that
// isn't shown it is 0, which no appointment has.
int CZynPlannerManagerCtrl::GetAccessibleChild(const CZynAppointment* appointment) const
{
    int child = 1;
    for (const CZynAppointment* shown : m_arQueryApps) {
        if (shown == appointment)
            return child;
        child += GetAccessiblePieceCount(shown);
    }
    return 0;
}

// Each time has a number of its own: readers say what differs from what they came from.
LONG CZynPlannerManagerCtrl::GetAccessibleTime() const
{
    constexpr LONG FirstTime = 500001;
    // Dates count in days, so this is whole minutes: 45000.5 gives 64800720, and with the base
    // 65300721. Times within the same minute share a number. The base keeps these numbers apart
    // from those of the appointments, which count up from 1.
    return FirstTime + LONG(GetSelectionEnd().m_dt * 24 * 60);
}

CZynAppointment* CZynPlannerManagerCtrl::GetAccessibleAppointment(int childId) const
{
    const int index = GetAccessibleIndex(childId);
    // The upper bound matters when children aren't pieces, as the index is then just the number
    // less one.
    return index >= 0 && index < m_arQueryApps.GetSize() ? m_arQueryApps[index] : nullptr;
}

BOOL CZynPlannerManagerCtrl::GetAccessibleChildRect(int childId, CRect& screenRect, BOOL& visible) const
{
    int firstChild = 0;
    const int index = GetAccessibleIndex(childId, &firstChild);
    const CZynAppointment* appointment = GetAccessibleAppointment(childId);
    if (!appointment)
        return FALSE;
    const auto pieces = appointment->GetViewPieces();
    // The position among the appointment's own pieces: child 3 with one child before the
    // appointment is 3 - 1 - 1 = 1, its second piece.
    const size_t piece = m_dwAccFlags & AccPieces ? size_t(childId - 1 - firstChild) : 0;
    // An appointment without pieces still counts as one child, so its single piece stands in for
    // the missing one.
    const CZynAppointmentViewPiece& place = piece < pieces.size() ? pieces[piece] : appointment->GetSinglePiece();
    screenRect = place.rect;
    visible = place.visible;
    // With neither flag the child stands for the whole appointment: the rectangle comes from
    // GetFirstOrLastRect, and an empty one means that it isn't visible. With either flag the
    // piece's own answer stands.
    if (index >= 0 && !(m_dwAccFlags & (AccHiddenToo | AccPieces))) {
        screenRect = appointment->GetFirstOrLastRect(TRUE);
        visible = !screenRect.IsRectEmpty();
    }
    // Pieces are in client coordinates, while accLocation and accHitTest deal in those of the
    // screen.
    ClientToScreen(screenRect);
    return TRUE;
}

// --- Answers

BOOL CZynPlannerManagerCtrl::Describe(const VARIANT& child)
{
    // The get_acc methods and accLocation call this first and then read m_accData, which holds the
    // answer for one child at a time. FALSE means that there is no such child or no view yet.
    if (child.vt != VT_I4 || !m_pCurrentView)
        return FALSE;
    // Starts from empty data, so that no text of the child asked for before remains in a field
    // that isn't set below.
    m_accData = CZynAccessibilityData();
    const BOOL isTable = (m_dwAccFlags & AccTable) != 0;
    if (child.lVal == CHILDID_SELF) {
        const CString view = m_pCurrentView->GetName();
        m_accData.m_strName = view.IsEmpty() ? CString(u"Calendar") : u"Calendar - " + view;
        m_accData.m_strValue = m_pCurrentView->GetSelectionText();
        m_accData.m_strDescription = m_pCurrentView->GetAccDescription();
        m_accData.m_nRole = isTable ? ROLE_SYSTEM_TABLE : ROLE_SYSTEM_LIST;
        m_accData.m_nState =
            STATE_SYSTEM_FOCUSABLE | STATE_SYSTEM_SELECTABLE | STATE_SYSTEM_READONLY | STATE_SYSTEM_FOCUSED;
        GetWindowRect(m_accData.m_rect);
        return TRUE;
    }
    // Compared before the appointments are searched, as this number stands for the selected time
    // and not for a place in the array. Its rectangle is the whole window.
    if (child.lVal == GetAccessibleTime()) {
        m_accData.m_strName = m_pCurrentView->GetSelectionText();
        m_accData.m_nRole = ROLE_SYSTEM_LISTITEM;
        m_accData.m_nState = STATE_SYSTEM_FOCUSABLE | STATE_SYSTEM_FOCUSED;
        GetWindowRect(m_accData.m_rect);
        return TRUE;
    }
    const CZynAppointment* appointment = GetAccessibleAppointment(child.lVal);
    BOOL visible = FALSE;
    if (!appointment || !GetAccessibleChildRect(child.lVal, m_accData.m_rect, visible))
        return FALSE;
    m_accData.m_strName = appointment->GetAccName();
    m_accData.m_strValue = u"Appointment";
    m_accData.m_strDescription = appointment->GetAccRole();
    m_accData.m_strDefaultAction = u"Double Click";
    m_accData.m_nRole = isTable ? ROLE_SYSTEM_CELL : ROLE_SYSTEM_LISTITEM;
    m_accData.m_nState =
        STATE_SYSTEM_FOCUSABLE | STATE_SYSTEM_SELECTABLE | STATE_SYSTEM_MULTISELECTABLE | STATE_SYSTEM_EXTSELECTABLE;
    // A selected appointment also counts as focused, so several can be at once.
    if (appointment->IsSelected())
        m_accData.m_nState |= STATE_SYSTEM_SELECTED | STATE_SYSTEM_FOCUSED;
    // With AccHiddenToo the hidden ones are reported like the others, without the invisible state.
    if (!visible && !(m_dwAccFlags & AccHiddenToo))
        m_accData.m_nState |= STATE_SYSTEM_INVISIBLE;
    return TRUE;
}

LONG CZynPlannerManagerCtrl::GetAccChildCount()
{
    LONG count = 0;
    for (const CZynAppointment* appointment : m_arQueryApps)
        count += GetAccessiblePieceCount(appointment);
    return count;
}

HRESULT CZynPlannerManagerCtrl::get_accChild(VARIANT child, IDispatch** ppChild)
{
    // S_FALSE tells the client to go on asking this object, with the child's number.
    return ppChild && child.vt == VT_I4 ? S_FALSE : E_INVALIDARG; // appointments are no objects of their own
}

HRESULT CZynPlannerManagerCtrl::get_accName(VARIANT child, BSTR* name)
{
    if (!name)
        return E_INVALIDARG;
    // Describe has to run before m_accData is read. A child it doesn't know gives S_FALSE, not an
    // error.
    return Describe(child) ? AnswerUnlessEmpty(name, m_accData.m_strName) : S_FALSE;
}

HRESULT CZynPlannerManagerCtrl::get_accValue(VARIANT child, BSTR* value)
{
    if (!value)
        return E_INVALIDARG;
    return Describe(child) ? AnswerUnlessEmpty(value, m_accData.m_strValue) : S_FALSE;
}

HRESULT CZynPlannerManagerCtrl::get_accDescription(VARIANT child, BSTR* description)
{
    if (!description)
        return E_INVALIDARG;
    return Describe(child) ? AnswerUnlessEmpty(description, m_accData.m_strDescription) : S_FALSE;
}

HRESULT CZynPlannerManagerCtrl::get_accRole(VARIANT child, VARIANT* role)
{
    if (!role || child.vt != VT_I4)
        return E_INVALIDARG;
    return Describe(child) ? Answer(role, m_accData.m_nRole) : S_FALSE;
}

HRESULT CZynPlannerManagerCtrl::get_accState(VARIANT child, VARIANT* state)
{
    if (!state || child.vt != VT_I4)
        return E_INVALIDARG;
    return Describe(child) ? Answer(state, m_accData.m_nState) : S_FALSE;
}

HRESULT CZynPlannerManagerCtrl::get_accDefaultAction(VARIANT child, BSTR* action)
{
    if (!action || child.vt != VT_I4)
        return E_INVALIDARG;
    return Describe(child) ? AnswerUnlessEmpty(action, m_accData.m_strDefaultAction) : S_FALSE;
}

HRESULT CZynPlannerManagerCtrl::accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child)
{
    if (!left || !top || !width || !height)
        return E_INVALIDARG;
    if (!Describe(child))
        return S_FALSE;
    *left = m_accData.m_rect.left;
    *top = m_accData.m_rect.top;
    *width = m_accData.m_rect.Width();
    *height = m_accData.m_rect.Height();
    return S_OK;
}

HRESULT CZynPlannerManagerCtrl::accHitTest(LONG x, LONG y, VARIANT* child)
{
    if (!child)
        return E_INVALIDARG;
    const LONG count = GetAccChildCount();
    // The first visible child that contains the point wins, in the order of the numbers. When none
    // does, the answer is the control itself.
    for (LONG id = 1; id <= count; ++id) {
        CRect rect;
        BOOL visible = FALSE;
        if (GetAccessibleChildRect(id, rect, visible) && visible && rect.PtInRect(CPoint(x, y)))
            return Answer(child, id);
    }
    return Answer(child, CHILDID_SELF);
}

HRESULT CZynPlannerManagerCtrl::accDoDefaultAction(VARIANT child)
{
    CRect rect;
    BOOL visible = FALSE;
    // The control itself and the selected time have no appointment behind their numbers, so they
    // are turned away here along with hidden children.
    if (child.vt != VT_I4 || !GetAccessibleChildRect(child.lVal, rect, visible) || !visible)
        return S_FALSE;
    CPoint point = rect.CenterPoint();
    ScreenToClient(&point);
    // The double click goes to the middle of the child, in client coordinates as the message wants
    // them. It is posted, so this call returns before the click is handled.
    PostMessage(WM_LBUTTONDBLCLK, MK_LBUTTON, MAKELPARAM(point.x, point.y));
    return S_OK;
}
