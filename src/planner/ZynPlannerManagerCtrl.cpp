#include "planner/ZynPlannerManagerCtrl.h"

#include "planner/ZynAppointmentStorage.h"
#include "planner/ZynPlannerClockIcons.h"
#include "planner/ZynPlannerView.h"

IMPLEMENT_DYNCREATE(CZynPlannerManagerCtrl, CZynWnd)

CZynPlannerManagerCtrl::CZynPlannerManagerCtrl(CRuntimeClass* storageClass, CRuntimeClass* clockIconsClass) {}

CZynPlannerManagerCtrl::~CZynPlannerManagerCtrl() {}

BOOL CZynPlannerManagerCtrl::Create(DWORD style, const RECT& rect, CWnd* parent, UINT id)
{
    return {};
}

CScrollBar* CZynPlannerManagerCtrl::GetHeaderScrollBarCtrl(BOOL header) const
{
    return {};
}

CZynPlannerView* CZynPlannerManagerCtrl::CreateView(int type)
{
    return {};
}

void CZynPlannerManagerCtrl::CreateStorage(CRuntimeClass* storageClass) {}

void CZynPlannerManagerCtrl::CreateClockIcons(CRuntimeClass* iconsClass) {}

BOOL CZynPlannerManagerCtrl::AddAppointment(CZynAppointment* appointment, BOOL query, BOOL redraw)
{
    return {};
}

BOOL CZynPlannerManagerCtrl::UpdateAppointment(CZynAppointment* appointment, const COleDateTime& oldStart, BOOL query,
                                               BOOL redraw)
{
    return {};
}

BOOL CZynPlannerManagerCtrl::RemoveSelectedAppointments(BOOL query, BOOL redraw)
{
    return {};
}

BOOL CZynPlannerManagerCtrl::RemoveAllAppointments(BOOL redraw)
{
    return {};
}

CZynAppointment* CZynPlannerManagerCtrl::GetRecurrence(DWORD id, UINT resource)
{
    return {};
}

int CZynPlannerManagerCtrl::RegisterRecurrenceRule(CRuntimeClass* ruleClass)
{
    return {};
}

CZynRecurrenceBaseRule* CZynPlannerManagerCtrl::CreateRecurrenceRule(int id)
{
    return {};
}

void CZynPlannerManagerCtrl::QueryAppointments(CZynAppointmentArray& appointments, const COleDateTime& from,
                                               const COleDateTime& to)
{
}

void CZynPlannerManagerCtrl::QueryViewAppointments() {}

void CZynPlannerManagerCtrl::ClearViewAppointments() {}

void CZynPlannerManagerCtrl::SortViewAppointments() {}

CZynAppointmentBaseMultiStorage* CZynPlannerManagerCtrl::GetMultiStorage() const
{
    return {};
}

BOOL CZynPlannerManagerCtrl::SetChangeOperation(int operation, BOOL result)
{
    return {};
}

void CZynPlannerManagerCtrl::SelectAppointment(CZynAppointment* appointment, BOOL select, BOOL redraw) {}

void CZynPlannerManagerCtrl::ClearAppointmentSelection(BOOL redraw) {}

std::vector<CZynAppointmentKey> CZynPlannerManagerCtrl::GetSelection() const
{
    return {};
}

void CZynPlannerManagerCtrl::RestoreAppointmentSelection(const std::vector<CZynAppointmentKey>& keys, BOOL redraw) {}

BOOL CZynPlannerManagerCtrl::EnsureVisible(CZynAppointment* appointment, BOOL redraw)
{
    return {};
}

BOOL CZynPlannerManagerCtrl::SetCurrentResourceID(UINT id, BOOL redraw, BOOL notify)
{
    return {};
}

UINT CZynPlannerManagerCtrl::GetCurrentResourceID() const
{
    return {};
}

void CZynPlannerManagerCtrl::SetType(int type, BOOL redraw) {}

void CZynPlannerManagerCtrl::SetDate(const COleDateTime& date, BOOL redraw) {}

void CZynPlannerManagerCtrl::SetDateInterval(const COleDateTime& first, const COleDateTime& last, BOOL redraw) {}

COleDateTime CZynPlannerManagerCtrl::GetDate() const
{
    return {};
}

COleDateTime CZynPlannerManagerCtrl::GetDateStart() const
{
    return {};
}

COleDateTime CZynPlannerManagerCtrl::GetDateEnd() const
{
    return {};
}

int CZynPlannerManagerCtrl::GetViewDuration() const
{
    return {};
}

COleDateTime CZynPlannerManagerCtrl::GetSelectionStart() const
{
    return {};
}

COleDateTime CZynPlannerManagerCtrl::GetSelectionEnd() const
{
    return {};
}

CZynPlannerView* CZynPlannerManagerCtrl::GetView(int type) const
{
    return {};
}

void CZynPlannerManagerCtrl::OnDateChanged() {}

void CZynPlannerManagerCtrl::OnSelectTimeInterval(const COleDateTime& start, const COleDateTime& finish) {}

int CZynPlannerManagerCtrl::GetTimeScale() const
{
    return {};
}

int CZynPlannerManagerCtrl::GetFirstDayOfWeek() const
{
    return {};
}

int CZynPlannerManagerCtrl::GetFirstWeekOfYear() const
{
    return {};
}

int CZynPlannerManagerCtrl::GetFirstWorkingHour(BOOL own) const
{
    return {};
}

int CZynPlannerManagerCtrl::GetFirstWorkingMinute(BOOL own) const
{
    return {};
}

int CZynPlannerManagerCtrl::GetLastWorkingHour(BOOL own) const
{
    return {};
}

int CZynPlannerManagerCtrl::GetLastWorkingMinute(BOOL own) const
{
    return {};
}

int CZynPlannerManagerCtrl::GetFirstViewHour(BOOL own) const
{
    return {};
}

int CZynPlannerManagerCtrl::GetFirstViewMinute(BOOL own) const
{
    return {};
}

int CZynPlannerManagerCtrl::GetLastViewHour(BOOL own) const
{
    return {};
}

int CZynPlannerManagerCtrl::GetLastViewMinute(BOOL own) const
{
    return {};
}

int CZynPlannerManagerCtrl::GetDayKind(UINT resource, const COleDateTime& start, const COleDateTime& end,
                                       CZynPlannerDayDetails& details)
{
    return {};
}

DWORD CZynPlannerManagerCtrl::GetStyleFlags() const
{
    return {};
}

DWORD CZynPlannerManagerCtrl::GetDrawFlags() const
{
    return {};
}

void CZynPlannerManagerCtrl::AdjustLayout(BOOL redraw) {}

void CZynPlannerManagerCtrl::OnDraw(CDC* dc) {}

void CZynPlannerManagerCtrl::DrawView(CDC* dc, const CRect& rect) {}

int CZynPlannerManagerCtrl::HitTest(CPoint point) const
{
    return {};
}

int CZynPlannerManagerCtrl::HitTestArea(CPoint point) const
{
    return {};
}

int CZynPlannerManagerCtrl::HitTestAppointment(CPoint point) const
{
    return {};
}

void CZynPlannerManagerCtrl::DrawClockIcon(CDC* dc, CPoint point, const COleDateTime& time) {}

CSize CZynPlannerManagerCtrl::GetClockIconSize()
{
    return {};
}

BOOL CZynPlannerManagerCtrl::SetImages(UINT resourceId, COLORREF transparentColor, BOOL scale)
{
    return {};
}

HICON CZynPlannerManagerCtrl::GetImageIcon(int index)
{
    return {};
}

BOOL CZynPlannerManagerCtrl::LoadStandardIcons(UINT resourceId, int width, COLORREF transparentColor, BOOL scale,
                                               BOOL altImages)
{
    return {};
}

void CZynPlannerManagerCtrl::DrawStandardIcon(CDC* dc, CPoint point, int index, COLORREF background) {}

CSize CZynPlannerManagerCtrl::GetStandardIconSize()
{
    return {};
}

int CZynPlannerManagerCtrl::GetStandardIconCount()
{
    return {};
}

int CZynPlannerManagerCtrl::UpdateToolTips()
{
    return {};
}

void CZynPlannerManagerCtrl::AddAppointmentToolTip(CZynAppointment* appointment) {}

void CZynPlannerManagerCtrl::AddToolTip(const CRect& rect) {}

void CZynPlannerManagerCtrl::ClearToolTips() {}

LRESULT CZynPlannerManagerCtrl::NotifyParent(UINT message, WPARAM wParam, LPARAM lParam, BOOL post)
{
    return {};
}

void CZynPlannerManagerCtrl::StartCapture(CPoint point) {}

void CZynPlannerManagerCtrl::StopCapture() {}

BOOL CZynPlannerManagerCtrl::IsDragStartAllowed() const
{
    return {};
}

void CZynPlannerManagerCtrl::StartDragDrop() {}

void CZynPlannerManagerCtrl::StopDragDrop() {}

BOOL CZynPlannerManagerCtrl::Cut()
{
    return {};
}

BOOL CZynPlannerManagerCtrl::IsCutEnabled()
{
    return {};
}

BOOL CZynPlannerManagerCtrl::Copy()
{
    return {};
}

BOOL CZynPlannerManagerCtrl::IsCopyEnabled()
{
    return {};
}

BOOL CZynPlannerManagerCtrl::Paste(const COleDateTime& date)
{
    return {};
}

BOOL CZynPlannerManagerCtrl::IsPasteEnabled()
{
    return {};
}

BOOL CZynPlannerManagerCtrl::SerializeSelected(CFile* file)
{
    return {};
}

BOOL CZynPlannerManagerCtrl::PasteFromFile(CFile* file, const COleDateTime& date)
{
    return {};
}

CLIPFORMAT CZynPlannerManagerCtrl::GetClipboardFormat()
{
    return {};
}

BOOL CZynPlannerManagerCtrl::IsPlannerDataAvailable(COleDataObject* data)
{
    return {};
}

BOOL CZynPlannerManagerCtrl::WriteAppointments(CArchive& archive, const CZynAppointmentArray& appointments)
{
    return {};
}

BOOL CZynPlannerManagerCtrl::ReadAppointments(CArchive& archive, CZynAppointmentArray& appointments, int type,
                                              const COleDateTime& date, int timeScale)
{
    return {};
}

BOOL CZynPlannerManagerCtrl::WriteAppointmentsToFile(CFile* file, const CZynAppointmentArray& appointments)
{
    return {};
}

BOOL CZynPlannerManagerCtrl::ReadAppointmentsFromFile(CFile* file, CZynAppointmentArray& appointments, int type,
                                                      const COleDateTime& date, int timeScale)
{
    return {};
}

DROPEFFECT CZynPlannerManagerCtrl::OnDragEnter(COleDataObject* data, DWORD keyState, CPoint point)
{
    return {};
}

DROPEFFECT CZynPlannerManagerCtrl::OnDragOver(COleDataObject* data, DWORD keyState, CPoint point)
{
    return {};
}

void CZynPlannerManagerCtrl::OnDragLeave() {}

BOOL CZynPlannerManagerCtrl::OnDrop(COleDataObject* data, DROPEFFECT effect, CPoint point)
{
    return {};
}

DROPEFFECT CZynPlannerManagerCtrl::OnDragScroll(DWORD keyState, CPoint point)
{
    return {};
}

CRect CZynPlannerManagerCtrl::GetDragScrollRect() const
{
    return {};
}

CRect CZynPlannerManagerCtrl::GetDragScrollInsets() const
{
    return {};
}

BOOL CZynPlannerManagerCtrl::OnScroll(UINT code, UINT position, BOOL doScroll)
{
    return {};
}

void CZynPlannerManagerCtrl::SyncCalendar(CZynCalendar* calendar, BOOL redraw) {}

void CZynPlannerManagerCtrl::UpdateCalendarSelection(CZynCalendar* calendar, BOOL redraw) {}

void CZynPlannerManagerCtrl::UpdateCalendarHighlights(CZynCalendar* calendar, BOOL redraw) {}

BOOL CZynPlannerManagerCtrl::AcceptsCalendarDrop(COleDataObject* data)
{
    return {};
}

BOOL CZynPlannerManagerCtrl::OnCalendarDrop(COleDataObject* data, DROPEFFECT effect, const COleDateTime& date)
{
    return {};
}

HRESULT CZynPlannerManagerCtrl::get_accChildCount(LONG* count)
{
    return {};
}

HRESULT CZynPlannerManagerCtrl::get_accChild(VARIANT child, IDispatch** ppChild)
{
    return {};
}

HRESULT CZynPlannerManagerCtrl::get_accName(VARIANT child, BSTR* name)
{
    return {};
}

HRESULT CZynPlannerManagerCtrl::get_accValue(VARIANT child, BSTR* value)
{
    return {};
}

HRESULT CZynPlannerManagerCtrl::get_accDescription(VARIANT child, BSTR* description)
{
    return {};
}

HRESULT CZynPlannerManagerCtrl::get_accRole(VARIANT child, VARIANT* role)
{
    return {};
}

HRESULT CZynPlannerManagerCtrl::get_accState(VARIANT child, VARIANT* state)
{
    return {};
}

HRESULT CZynPlannerManagerCtrl::get_accDefaultAction(VARIANT child, BSTR* action)
{
    return {};
}

HRESULT CZynPlannerManagerCtrl::accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child)
{
    return {};
}

HRESULT CZynPlannerManagerCtrl::accHitTest(LONG x, LONG y, VARIANT* child)
{
    return {};
}

HRESULT CZynPlannerManagerCtrl::accDoDefaultAction(VARIANT child)
{
    return {};
}

int CZynPlannerManagerCtrl::GetAccessibleIndex(int childId, int* firstChild) const
{
    return {};
}

CZynAppointment* CZynPlannerManagerCtrl::GetAccessibleAppointment(int childId) const
{
    return {};
}

BOOL CZynPlannerManagerCtrl::GetAccessibleChildRect(int childId, CRect& screenRect, BOOL& visible) const
{
    return {};
}

CScrollBar* CZynPlannerManagerCtrl::GetScrollBarCtrl(int bar) const
{
    return {};
}

BOOL CZynPlannerManagerCtrl::OnGesturePan(const CPoint& fromPoint, const CPoint& toPoint, CSize& overPanSize)
{
    return {};
}

BOOL CZynPlannerManagerCtrl::PreCreateWindow(CREATESTRUCT& cs)
{
    return {};
}

BOOL CZynPlannerManagerCtrl::PreTranslateMessage(MSG* msg)
{
    return {};
}

LRESULT CZynPlannerManagerCtrl::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    return {};
}

int CZynPlannerManagerCtrl::OnCreate(LPCREATESTRUCT createStruct)
{
    return {};
}

void CZynPlannerManagerCtrl::OnDestroy() {}

void CZynPlannerManagerCtrl::OnPaint() {}

void CZynPlannerManagerCtrl::OnNcPaint() {}

LRESULT CZynPlannerManagerCtrl::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    return {};
}

void CZynPlannerManagerCtrl::OnSize(UINT type, int cx, int cy) {}

void CZynPlannerManagerCtrl::OnSettingChange(UINT flags, LPCTSTR section) {}

LRESULT CZynPlannerManagerCtrl::OnSetFont(WPARAM wParam, LPARAM lParam)
{
    return {};
}

LRESULT CZynPlannerManagerCtrl::OnGetFont(WPARAM wParam, LPARAM lParam)
{
    return {};
}

LRESULT CZynPlannerManagerCtrl::OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam)
{
    return {};
}

LRESULT CZynPlannerManagerCtrl::OnChangeVisualManager(WPARAM wParam, LPARAM lParam)
{
    return {};
}

LRESULT CZynPlannerManagerCtrl::OnSetControlVisualManagerMode(WPARAM wParam, LPARAM lParam)
{
    return {};
}

LRESULT CZynPlannerManagerCtrl::OnUpdateToolTips(WPARAM wParam, LPARAM lParam)
{
    return {};
}

LRESULT CZynPlannerManagerCtrl::OnEraseCompactScrollBar(WPARAM wParam, LPARAM lParam)
{
    return {};
}

BOOL CZynPlannerManagerCtrl::OnNeedToolTipText(UINT id, NMHDR* header, LRESULT* result)
{
    return {};
}

void CZynPlannerManagerCtrl::OnLButtonDown(UINT flags, CPoint point) {}

void CZynPlannerManagerCtrl::OnLButtonUp(UINT flags, CPoint point) {}

void CZynPlannerManagerCtrl::OnLButtonDblClk(UINT flags, CPoint point) {}

void CZynPlannerManagerCtrl::OnRButtonDown(UINT flags, CPoint point) {}

void CZynPlannerManagerCtrl::OnMouseMove(UINT flags, CPoint point) {}

BOOL CZynPlannerManagerCtrl::OnMouseWheel(UINT flags, short delta, CPoint point)
{
    return {};
}

BOOL CZynPlannerManagerCtrl::OnSetCursor(CWnd* window, UINT hitTest, UINT message)
{
    return {};
}

void CZynPlannerManagerCtrl::OnContextMenu(CWnd* window, CPoint point) {}

void CZynPlannerManagerCtrl::OnVScroll(UINT code, UINT position, CScrollBar* bar) {}

void CZynPlannerManagerCtrl::OnHScroll(UINT code, UINT position, CScrollBar* bar) {}

void CZynPlannerManagerCtrl::OnKeyDown(UINT key, UINT repeat, UINT flags) {}

UINT CZynPlannerManagerCtrl::OnGetDlgCode()
{
    return {};
}

void CZynPlannerManagerCtrl::OnTimer(UINT_PTR id) {}

LRESULT CZynPlannerManagerCtrl::OnTimeChange(WPARAM wParam, LPARAM lParam)
{
    return {};
}

void CZynPlannerManagerCtrl::OnCancelMode() {}

void CZynPlannerManagerCtrl::OnAppointmentDeleted(CZynAppointment* appointment) {}

BEGIN_MESSAGE_MAP(CZynPlannerManagerCtrl, CZynWnd)
END_MESSAGE_MAP()
