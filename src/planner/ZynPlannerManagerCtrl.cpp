/*
 * Holds the planner window together: it makes the appointment storage, the clock icons and one
 * view for each type, and leaves painting and layout to the current view. The views are made in
 * PreCreateWindow, before there is a window; scroll bars, drop target and tooltip follow in
 * OnCreate. Changes of size, font, settings, resolution or theme lead to AdjustLayout, after the
 * pictures that depend on them were loaded again. Hours are reckoned in minutes of the day. The
 * standard icons are one record that planners share, so a reload by one shows in the others.
 */
#include "planner/ZynPlannerManagerCtrl.h"

#include "controls/ZynTooltipFactory.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynResourceScope.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynWindowGuard.h"
#include "drawing/NoColor.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynImageStrip.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynPaintDC.h"
#include "planner/ZynAppointmentEdit.h"
#include "planner/ZynAppointmentStorage.h"
#include "planner/ZynPlannerClockIcons.h"
#include "planner/ZynPlannerDates.h"
#include "planner/ZynPlannerManagerView.h"
#include "planner/ZynPlannerPrint.h"
#include "planner/ZynPlannerViewMonth.h"
#include "planner/ZynPlannerViewMulti.h"
#include "planner/ZynPlannerViewSchedule.h"
#include "planner/ZynPlannerViewWeek.h"
#include "planner/ZynPlannerViewWeekDays.h"
#include "resources/planner/Ids.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynPlannerManagerCtrl, CZynWnd)

BEGIN_MESSAGE_MAP(CZynPlannerManagerCtrl, CZynWnd)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_ERASEBKGND()
ON_WM_PAINT()
ON_WM_NCPAINT()
ON_WM_SIZE()
ON_WM_SETTINGCHANGE()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_LBUTTONDBLCLK()
ON_WM_RBUTTONDOWN()
ON_WM_MOUSEMOVE()
ON_WM_MOUSEWHEEL()
ON_WM_SETCURSOR()
ON_WM_CONTEXTMENU()
ON_WM_VSCROLL()
ON_WM_HSCROLL()
ON_WM_KEYDOWN()
ON_WM_GETDLGCODE()
ON_WM_TIMER()
ON_WM_CANCELMODE()
ON_MESSAGE(WM_PRINTCLIENT, &CZynPlannerManagerCtrl::OnPrintClient)
ON_MESSAGE(WM_SETFONT, &CZynPlannerManagerCtrl::OnSetFont)
ON_MESSAGE(WM_GETFONT, &CZynPlannerManagerCtrl::OnGetFont)
ON_MESSAGE(WM_TIMECHANGE, &CZynPlannerManagerCtrl::OnTimeChange)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynPlannerManagerCtrl::OnDpiChangedAfterParent)
ON_CONTROL(TypingGoesOn, CZynAppointmentEdit::ChildId, &CZynPlannerManagerCtrl::OnTypingGoesOn)
ON_NOTIFY_EX_RANGE(TTN_NEEDTEXTW, 0, 0xFFFF, &CZynPlannerManagerCtrl::OnNeedToolTipText)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynPlannerManagerCtrl::OnChangeVisualManager)
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLVMMODE, &CZynPlannerManagerCtrl::OnSetControlVisualManagerMode)
ON_REGISTERED_MESSAGE(ZYLM_UPDATETOOLTIPS, &CZynPlannerManagerCtrl::OnUpdateToolTips)
ON_REGISTERED_MESSAGE(ZYLM_ON_ERASE_COMPACT_SCROLLBAR, &CZynPlannerManagerCtrl::OnEraseCompactScrollBar)
END_MESSAGE_MAP()

namespace
{

constexpr COLORREF Magenta = RGB(255, 0, 255);
constexpr int ToolTipWidth = 150;
constexpr int StandardIconWidth = 16;
constexpr DWORD AllPanning = GC_PAN_WITH_SINGLE_FINGER_VERTICALLY | GC_PAN_WITH_SINGLE_FINGER_HORIZONTALLY |
                             GC_PAN_WITH_GUTTER | GC_PAN_WITH_INERTIA;

// Of each type of view.
CRuntimeClass* GetViewClass(int type)
{
    // A type that isn't listed gives null, and CreateView then gives null too.
    switch (type) {
    case CZynPlannerManagerCtrl::TypeDay: return RUNTIME_CLASS(CZynPlannerViewDay);
    case CZynPlannerManagerCtrl::TypeWorkWeek: return RUNTIME_CLASS(CZynPlannerViewWorkWeek);
    case CZynPlannerManagerCtrl::TypeWeek: return RUNTIME_CLASS(CZynPlannerViewWeek);
    case CZynPlannerManagerCtrl::TypeMonth: return RUNTIME_CLASS(CZynPlannerViewMonth);
    case CZynPlannerManagerCtrl::TypeMulti: return RUNTIME_CLASS(CZynPlannerViewMulti);
    case CZynPlannerManagerCtrl::TypeSchedule: return RUNTIME_CLASS(CZynPlannerViewSchedule);
    case CZynPlannerManagerCtrl::TypeFullWeek: return RUNTIME_CLASS(CZynPlannerViewWeekDays);
    default: return nullptr;
    }
}

// An object of the class, when it is derived from the base; else null.
template <class Base>
Base* CreateOf(CRuntimeClass* wanted, const CRuntimeClass* base)
{
    // Null also comes back when the class can't create objects at run time, so callers need a
    // fallback.
    return wanted && wanted->IsDerivedFrom(base) ? static_cast<Base*>(wanted->CreateObject()) : nullptr;
}

// The pictures of all planners' appointments.
struct StandardIcons {
    CImageList images;
    CImageList lightImages; // for dark backgrounds
    CSize size = CSize(0, 0);
    // Set for a failed load too, so that it isn't tried again with each icon that is drawn.
    BOOL isLoaded = FALSE; // or could not be

    // OnDpiChangedAfterParent repeats the load with these values.
    struct { // as they were asked for
        UINT id;
        int width;
        COLORREF transparentColor;
        BOOL scale;
        BOOL altImages;
    } source{};
};

StandardIcons& IconRecord()
{
    static StandardIcons icons;
    return icons;
}

StandardIcons& GetStandardIcons()
{
    // The planner's own icons are the default, loaded on first need unless a host has loaded
    // others before.
    if (!IconRecord().isLoaded)
        CZynPlannerManagerCtrl::LoadStandardIcons(IDR_PLANNER_ICONS, StandardIconWidth, NoColor, TRUE, TRUE);
    return IconRecord();
}

}

// --- Beginning and end

CZynPlannerManagerCtrl::CZynPlannerManagerCtrl(CRuntimeClass* storageClass, CRuntimeClass* clockIconsClass)
    : m_bThemedBorder(SystemInfo().m_bControlsVisualManagerStyle)
{
    CreateStorage(storageClass);
    CreateClockIcons(clockIconsClass);
    // The bars follow the border: drawn by the theme when the controls are themed, by the system
    // otherwise.
    for (CZynScrollBar* bar : {&m_wndHeaderScrollBar, &m_wndVertScrollBar, &m_wndHorzScrollBar})
        bar->m_nDrawMode = m_bThemedBorder ? CZynScrollBar::ThemeDraw : CZynScrollBar::SystemDraw;
}

CZynPlannerManagerCtrl::~CZynPlannerManagerCtrl()
{
    ClearViewAppointments(); // before the storage, whose appointments tell of their end
}

void CZynPlannerManagerCtrl::CreateStorage(CRuntimeClass* storageClass)
{
    // The view's appointments belong to the old storage, which the next statement deletes, so they
    // have to go first.
    ClearViewAppointments();
    m_pStorage.reset(CreateOf<CZynAppointmentBaseStorage>(storageClass, RUNTIME_CLASS(CZynAppointmentBaseStorage)));
    // Reached when no class was given or it isn't a storage. The multi storage is then taken if it
    // is wanted, else the plain one, so there is a storage in any case.
    if (!m_pStorage && m_bCreateMultiStorage)
        m_pStorage = std::make_unique<CZynAppointmentMultiStorage>();
    if (!m_pStorage)
        m_pStorage = std::make_unique<CZynAppointmentStorage>();
    m_bMultiStorage = m_pStorage->IsKindOf(RUNTIME_CLASS(CZynAppointmentBaseMultiStorage));
}

void CZynPlannerManagerCtrl::CreateClockIcons(CRuntimeClass* iconsClass)
{
    // As with the storage, a missing or unsuitable class falls back to the standard one.
    m_pClockIcons.reset(CreateOf<CZynPlannerClockIcons>(iconsClass, RUNTIME_CLASS(CZynPlannerClockIcons)));
    if (!m_pClockIcons)
        m_pClockIcons = std::make_unique<CZynPlannerClockIcons>();
}

CZynPlannerView* CZynPlannerManagerCtrl::CreateView(int type)
{
    CRuntimeClass* viewClass = GetViewClass(type);
    return viewClass ? static_cast<CZynPlannerView*>(viewClass->CreateObject()) : nullptr;
}

// Null for a type out of range, and also while the views don't exist, that is before
// PreCreateWindow and after OnDestroy.
CZynPlannerView* CZynPlannerManagerCtrl::GetView(int type) const
{
    return type >= 0 && type < TypeCount ? m_pViews[type].get() : nullptr;
}

BOOL CZynPlannerManagerCtrl::Create(DWORD style, const RECT& rect, CWnd* parent, UINT id)
{
    const CString className = SystemInfo().RegisterWindowClass(u"ZynPlannerManagerCtrl");
    return CZynWnd::Create(className, u"", style, rect, parent, id);
}

BOOL CZynPlannerManagerCtrl::PreCreateWindow(CREATESTRUCT& cs)
{
    // A view that is missing or isn't of the class for its type stops the creation of the window.
    for (int type = 0; type < TypeCount; ++type) {
        m_pViews[type].reset(CreateView(type));
        if (!m_pViews[type] || !m_pViews[type]->IsKindOf(GetViewClass(type)))
            return FALSE;
    }
    // Keeps the control's painting off its scroll bars, which are child windows.
    cs.style |= WS_CLIPCHILDREN;
    // The lines below use m_pCurrentView, so a view has to be active by then.
    ActivateView(m_Type, nullptr);
    const COleDateTime today = CZynPlannerDates::GetDay(COleDateTime::GetCurrentTime());
    m_pCurrentView->SetDate(today);
    if (m_Type == TypeMonth) { // all of it, as when it is chosen later
        const COleDateTime first = m_pCurrentView->CalculateDateStart(today);
        // Both ends count, hence one day less: 35 days run from the first to the first plus 34.
        m_pCurrentView->SetDateInterval(first, first + CZynPlannerDates::Days(m_pCurrentView->GetDayCount() - 1));
    }
    // Comes after the date is set, as the default selection depends on the day that the view
    // shows.
    const COleDateTime time = GetDefaultSelection(m_pCurrentView->GetDate());
    m_pCurrentView->SetSelection(time, time, FALSE);
    return CZynWnd::PreCreateWindow(cs);
}

int CZynPlannerManagerCtrl::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynWnd::OnCreate(createStruct) == -1)
        return -1;
    // The gestures are set on the window's handle, so this can't be done before the base class has
    // created it.
    CZynGestureConfig gestures;
    gestures.EnablePan(TRUE, AllPanning);
    CZynGestureApi::SetGestureConfig(m_hWnd, gestures);

    const struct {
        CZynScrollBar& bar;
        DWORD direction;
        UINT id;
    } bars[] = {{m_wndVertScrollBar, SBS_VERT, VertScrollBarId},
                {m_wndHeaderScrollBar, SBS_VERT, HeaderScrollBarId},
                {m_wndHorzScrollBar, SBS_HORZ, HorzScrollBarId}};
    // The bars start without a size. If one can't be made, -1 makes the creation of the whole
    // window fail.
    for (const auto& [bar, direction, id] : bars) {
        if (!bar.Create(WS_CHILD | WS_VISIBLE | direction, CRect(0, 0, 0, 0), this, id))
            return -1;
    }
    m_DropTarget.Register(this, this);
    CreateToolTip();

    // Pictures are scaled for the window that is the current context, so this one has to be set
    // before SetImages.
    CZynDpiContextScope resolution(this);
    // Pictures that the host has set before the window was created are kept.
    if (m_bDefaultImages || m_szImage == CSize(0, 0))
        SetImages(0, Magenta, TRUE);
    AdjustLayout(FALSE);
    WaitForMidnight();
    return 0;
}

void CZynPlannerManagerCtrl::CreateToolTip()
{
    CZynTooltipFactory::CreateToolTip(m_pToolTip, this, CZynTooltipFactory::Planners);
    // The factory may supply no tooltip; the planner then works without one.
    if (!AfxGetSafeHwnd(m_pToolTip))
        return;
    m_pToolTip->Activate(TRUE);
    m_pToolTip->SetMaxTipWidth(CZynCommonTools::ScaleByDpi(ToolTipWidth, this));
    // Raises the tooltip above its siblings without taking the focus from the window that has it.
    m_pToolTip->SetWindowPos(&CWnd::wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
}

// The order matters. What refers to appointments lets go of them first, the current view is
// deactivated while it still exists, and the base class comes last.
void CZynPlannerManagerCtrl::OnDestroy()
{
    m_nToolTipCount = 0;
    m_pPrinter.reset(); // it has appointments
    CZynTooltipFactory::DeleteToolTip(m_pToolTip);
    RemoveAllAppointments(FALSE);
    if (m_pCurrentView)
        m_pCurrentView->OnDeactivate(this);
    // Cleared before the views are deleted, so that OnDraw and AdjustLayout, which test it, do
    // nothing from here on.
    m_pCurrentView = nullptr;
    for (auto& view : m_pViews)
        view.reset();
    CZynWnd::OnDestroy();
}

// Null for a bar that hasn't been created yet and for values other than SB_VERT and SB_HORZ. The
// cast is needed because the method is const but hands out a bar that can be changed.
CScrollBar* CZynPlannerManagerCtrl::GetScrollBarCtrl(int bar) const
{
    const CZynScrollBar& control = bar == SB_VERT ? m_wndVertScrollBar : m_wndHorzScrollBar;
    return control.GetSafeHwnd() && (bar == SB_VERT || bar == SB_HORZ) ? const_cast<CZynScrollBar*>(&control) : nullptr;
}

CScrollBar* CZynPlannerManagerCtrl::GetHeaderScrollBarCtrl(BOOL header) const
{
    return header && m_wndHeaderScrollBar.GetSafeHwnd() ? const_cast<CZynScrollBar*>(&m_wndHeaderScrollBar) : nullptr;
}

// --- Settings

int CZynPlannerManagerCtrl::GetTimeScale() const
{
    // Scale 0 is a row of 60 minutes.
    return m_Type == TypeSchedule && m_bScheduleHourScale ? 0 : m_TimeScale;
}

// The setting counts Sunday as 1, the result as 0. A setting of -1 stands for the locale's day.
int CZynPlannerManagerCtrl::GetFirstDayOfWeek() const
{
    return (m_nFirstDayOfWeek == -1 ? CZynPlannerDates::GetFirstDayOfWeek() : m_nFirstDayOfWeek) - 1;
}

int CZynPlannerManagerCtrl::GetLocaleFirstDayOfWeek(BOOL sundayBased)
{
    constexpr int DaysInWeek = 7;
    const int day = CZynPlannerDates::GetFirstDayOfWeek() - 1;
    // Based on Monday, Sunday goes from 0 to (0 + 6) % 7 = 6 and Monday from 1 to 0.
    return sundayBased ? day : (day + DaysInWeek - 1) % DaysInWeek;
}

CString CZynPlannerManagerCtrl::GetDayName(int day, BOOL shortName, LCID locale)
{
    return CZynPlannerDates::GetDayName(day, shortName, locale);
}

CString CZynPlannerManagerCtrl::GetMonthName(int month, BOOL shortName, LCID locale)
{
    return CZynPlannerDates::GetMonthName(month, shortName, locale);
}

int CZynPlannerManagerCtrl::GetFirstWeekOfYear() const
{
    // Here too -1 leaves the choice to the locale.
    return m_nFirstWeekOfYear == -1 ? CZynPlannerDates::GetFirstWeekOfYear() : m_nFirstWeekOfYear;
}

namespace
{

// The minutes stand in two decimals.
int ToMinutes(double hours)
{
    // 8.30 means half past eight and gives 8 * 60 + 30 = 510. The small addition makes up for
    // decimals that binary fractions can't hold: 17.15 leaves about 14.9999, which would be cut to
    // 14 without it.
    const int hour = int(hours);
    return hour * 60 + int((hours - hour) * 100 + 0.05);
}

// A last hour without minutes counts as a whole one.
int ToLastMinutes(double hours)
{
    // 23 gives 1380 + 60 = 1440, the end of the day, while 17.30 stays at 1050.
    const int minutes = ToMinutes(hours);
    return minutes % 60 ? minutes : minutes + 60;
}

}

CZynPlannerManagerCtrl::Hours CZynPlannerManagerCtrl::GetWorkingHours(BOOL own) const
{
    // With `own` the planner's settings count, whatever the current resource says.
    if (CZynAppointmentBaseMultiStorage* storage = own ? nullptr : GetMultiStorage()) {
        if (CZynAppointmentBaseResourceInfo* info = storage->GetResourceInfo(GetCurrentResourceID())) {
            const COleDateTime start = info->GetWorkStart(), end = info->GetWorkEnd();
            // A resource without hours has two equal, valid zero dates. These fail start < end, so
            // the planner's hours are taken, as they are for invalid or reversed ones.
            if (start.GetStatus() == COleDateTime::valid && end.GetStatus() == COleDateTime::valid && start < end)
                return {CZynPlannerDates::GetMinutes(start), CZynPlannerDates::GetMinutes(end)};
        }
    }
    // Unlike the last hour of the view, a last working hour without minutes isn't extended: 17
    // ends at 17:00.
    return {ToMinutes(m_dWorkHourFirst), ToMinutes(m_dWorkHourLast)};
}

CZynPlannerManagerCtrl::Hours CZynPlannerManagerCtrl::GetViewHours(BOOL own) const
{
    Hours view{ToMinutes(m_dViewHourFirst), ToLastMinutes(m_dViewHourLast)};
    // Otherwise the view is cut down to the working hours. A view from 7 to 18 covers 420 to 1140;
    // with work from 9.00 to 17.30 it becomes 540 to 1050.
    if (!own) {
        const Hours work = GetWorkingHours(FALSE);
        view.first = std::max(view.first, work.first);
        view.last = std::min(view.last, work.last);
    }
    return view;
}

int CZynPlannerManagerCtrl::GetFirstWorkingHour(BOOL own) const
{
    // The hour and minute getters split the same count of minutes, so they have to be called with
    // the same `own` to fit together.
    return GetWorkingHours(own).first / 60;
}

int CZynPlannerManagerCtrl::GetFirstWorkingMinute(BOOL own) const
{
    return GetWorkingHours(own).first % 60;
}

int CZynPlannerManagerCtrl::GetLastWorkingHour(BOOL own) const
{
    return GetWorkingHours(own).last / 60;
}

int CZynPlannerManagerCtrl::GetLastWorkingMinute(BOOL own) const
{
    return GetWorkingHours(own).last % 60;
}

int CZynPlannerManagerCtrl::GetFirstViewHour(BOOL own) const
{
    return GetViewHours(own).first / 60;
}

int CZynPlannerManagerCtrl::GetFirstViewMinute(BOOL own) const
{
    return GetViewHours(own).first % 60;
}

// Goes with GetLastViewMinute. A last hour of 18 is stored as 1140: with `own` the pair gives back
// 18 and 60, the hour as it was set, and without it an end at 1140 reads as 19 and 0.
int CZynPlannerManagerCtrl::GetLastViewHour(BOOL own) const
{
    // The last full hour is "23:60".
    return own ? (GetViewHours(TRUE).last - 1) / 60 : GetViewHours(FALSE).last / 60;
}

int CZynPlannerManagerCtrl::GetLastViewMinute(BOOL own) const
{
    const int minutes = GetViewHours(own).last;
    // 60 appears just where GetLastViewHour has stayed in the hour before; 1050 gives 30 either
    // way.
    return own && minutes % 60 == 0 ? 60 : minutes % 60;
}

int CZynPlannerManagerCtrl::GetDayKind(UINT resource, const COleDateTime& start, const COleDateTime& end,
                                       CZynPlannerDayDetails& details)
{
    // A host view may decide about the day and fill in the details; 0 leaves it to the weekday.
    if (auto* host = DYNAMIC_DOWNCAST(CZynPlannerManagerView, GetParent())) {
        if (const int kind = host->OnGetDayKind(resource, start, end, details))
            return kind;
    }
    const int weekday = (start.GetDayOfWeek() + 5) % 7; // 0 is Monday
    // The working days run on from Monday: with five of them Friday, 4, is worked by hours and
    // Saturday, 5, isn't worked.
    return weekday < m_nWorkWeekDays ? CZynPlannerDayDetails::ByHours : CZynPlannerDayDetails::NonWorking;
}

DWORD CZynPlannerManagerCtrl::GetStyleFlags() const
{
    // The control's own flags are kept while the theme's are in use, and count again once the
    // switch is off.
    return m_bStyleFlagsFromTheme ? Theme().GetPlannerStyleFlags() : m_dwStyleFlags;
}

DWORD CZynPlannerManagerCtrl::GetDrawFlags() const
{
    return m_bDrawFlagsFromTheme ? Theme().GetPlannerDrawFlags() : m_dwDrawFlags;
}

// --- Pictures

BOOL CZynPlannerManagerCtrl::SetImages(UINT resourceId, COLORREF transparentColor, BOOL scale)
{
    // 0 asks for the planner's own arrows. Their loading again on a change of theme or resolution
    // depends on this flag.
    m_bDefaultImages = resourceId == 0;
    // The old pictures go before the new ones are loaded, so after a failure there are none and
    // the size is (0, 0).
    m_ImageList.DeleteImageList();
    m_szImage = CSize(0, 0);

    CZynImageStrip strip;
    strip.m_sizeImage = CSize(14, 9);
    strip.m_clrTransparent = transparentColor;
    if (m_bDefaultImages) {
        // Our arrows are looked up in the planner's own resources, a host's bitmap in the usual
        // place.
        CZynResourceScope ours;
        if (!strip.Load(IDR_PLANNER_ARROWS))
            return FALSE;
    } else if (!strip.Load(resourceId)) {
        return FALSE;
    }
    if (strip.GetCount() != 2) { // a bitmap holds both, whatever their size
        // The whole bitmap becomes one picture that is then halved: 60 by 20 makes two of 30 by
        // 20.
        strip.SetSingleImage();
        strip.m_sizeImage.cx /= 2;
        strip.UpdateCount();
    }
    // Scaling has to precede the export, which fixes the size of the pictures in the list.
    if (scale)
        CZynCommonTools::GetScaledImageSize(strip, CZynCommonTools::GetDpiContextWnd());
    if (m_bDefaultImages && CZynGdiPainter::IsDarkColor(Theme().GetWindowBackColor())) // not in all dark themes
        strip.InvertLightness();
    if (!strip.ExportToImageList(m_ImageList))
        return FALSE;
    // Set on success alone; OnCreate takes (0, 0) as a sign that there are no pictures.
    m_szImage = strip.GetImageSize();
    return TRUE;
}

HICON CZynPlannerManagerCtrl::GetImageIcon(int index)
{
    // The icon is a new one that the caller has to destroy.
    return m_ImageList.GetSafeHandle() ? m_ImageList.ExtractIcon(index) : nullptr;
}

BOOL CZynPlannerManagerCtrl::LoadStandardIcons(UINT resourceId, int width, COLORREF transparentColor, BOOL scale,
                                               BOOL altImages)
{
    // Changes the record that planners share, not one control's pictures.
    StandardIcons& icons = IconRecord();
    icons.images.DeleteImageList();
    icons.lightImages.DeleteImageList();
    icons.size = CSize(0, 0);
    icons.isLoaded = FALSE;
    if (resourceId == 0 || width <= 0)
        return FALSE; // ours are loaded when they are next needed

    // Set before the load, so that a failure counts as an answer and isn't repeated at the next
    // drawing.
    icons.isLoaded = TRUE;
    icons.source = {resourceId, width, transparentColor, scale, altImages};
    CZynImageStrip strip;
    strip.m_sizeImage = CSize(width, width);
    strip.m_clrTransparent = transparentColor;
    if (!strip.Load(resourceId))
        return FALSE;
    if (scale)
        CZynCommonTools::GetScaledImageSize(strip, CZynCommonTools::GetDpiContextWnd());
    if (!strip.ExportToImageList(icons.images))
        return FALSE;
    icons.size = strip.GetImageSize();
    // The strip is inverted in place, so the normal pictures must have been exported by now. If
    // there are no light ones, drawing falls back to the normal ones.
    if (altImages && strip.InvertLightness())
        strip.ExportToImageList(icons.lightImages);
    return TRUE;
}

void CZynPlannerManagerCtrl::DrawStandardIcon(CDC* dc, CPoint point, int index, COLORREF background)
{
    StandardIcons& icons = GetStandardIcons();
    // Without a known background colour the normal pictures are used.
    const BOOL isDark =
        background != NoColor && background != PlannerNoColor && CZynGdiPainter::IsDarkColor(background);
    CImageList& images = isDark && icons.lightImages.GetSafeHandle() ? icons.lightImages : icons.images;
    // The count is 0 when nothing could be loaded, so an index is turned away then too.
    if (index >= 0 && index < GetStandardIconCount())
        images.Draw(dc, index, point, ILD_NORMAL);
}

CSize CZynPlannerManagerCtrl::GetStandardIconSize()
{
    // Loads the icons if need be; (0, 0) when that failed.
    return GetStandardIcons().size;
}

int CZynPlannerManagerCtrl::GetStandardIconCount()
{
    const CImageList& images = GetStandardIcons().images;
    return images.GetSafeHandle() ? images.GetImageCount() : 0;
}

void CZynPlannerManagerCtrl::DrawClockIcon(CDC* dc, CPoint point, const COleDateTime& time)
{
    if (m_pClockIcons)
        m_pClockIcons->DrawTime(dc, point, time);
}

CSize CZynPlannerManagerCtrl::GetClockIconSize()
{
    return m_pClockIcons ? m_pClockIcons->GetIconSize() : CSize(0, 0);
}

// --- Layout and painting

void CZynPlannerManagerCtrl::AdjustLayout(BOOL redraw)
{
    // Lets callers change settings before there is a window or a view.
    if (!m_pCurrentView || !m_hWnd)
        return;
    // Following the week settings may end the window, so the guard is set up before. A view that
    // did follow them is brought up to date through SyncCalendar, any other is just laid out.
    const CZynWindowGuard window(this);
    if (!m_pCurrentView->FollowWeekSettings())
        m_pCurrentView->AdjustLayout(redraw);
    else if (window.IsAlive())
        SyncCalendar(nullptr, TRUE);
}

void CZynPlannerManagerCtrl::Redraw()
{
    // Paints before it returns instead of waiting for the next paint message.
    if (m_hWnd)
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW);
}

void CZynPlannerManagerCtrl::OnPaint()
{
    CZynPaintDC dc(this);
    OnDraw(&dc);
}

LRESULT CZynPlannerManagerCtrl::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    // Draws the same content as OnPaint, into the device context of the one who asks.
    if (lParam & PRF_CLIENT)
        OnDraw(CDC::FromHandle(HDC(wParam)));
    return 0;
}

void CZynPlannerManagerCtrl::OnDraw(CDC* dc)
{
    if (!m_pCurrentView)
        return;
    CRect client;
    GetClientRect(client);
    // Painting goes to a buffer the size of the client area, which avoids flicker.
    CZynMemoryDC buffer(*dc, client);
    CDC& memory = buffer.GetDC();
    // The font selected below must be out of the context again before the buffer ends, hence the
    // pair of SaveDC and RestoreDC.
    const int before = memory.SaveDC();
    memory.SetBkMode(TRANSPARENT);
    // Asking by message brings in the default of OnGetFont when no font was set.
    if (CFont* font = CFont::FromHandle(HFONT(SendMessage(WM_GETFONT))))
        memory.SelectObject(font);
    const CRect& view = m_pCurrentView->GetRect();
    // From the client's corner to the end of the view, so what lies above and to the left of the
    // view's rectangle is drawn with it.
    DrawView(&memory, CRect(client.left, client.top, view.right, view.bottom));
    // The corner between the bars belongs to neither of them and would stay unpainted if both are
    // shown.
    if (m_wndVertScrollBar.IsWindowVisible() && m_wndHorzScrollBar.IsWindowVisible())
        DrawScrollBarCorner(&memory, CRect(view.right, view.bottom, client.right, client.bottom));
    memory.RestoreDC(before);
}

void CZynPlannerManagerCtrl::DrawView(CDC* dc, const CRect& rect)
{
    if (m_pCurrentView)
        m_pCurrentView->OnPaint(dc, rect);
}

void CZynPlannerManagerCtrl::DrawScrollBarCorner(CDC* dc, const CRect& rect)
{
    // The corner follows the horizontal bar: its own track colour comes first, then the system's
    // button face if no theme draws the bars. Compact bars get the view's background, others the
    // theme's track.
    const CZynScrollBar& bar = m_wndHorzScrollBar;
    if (bar.m_nDrawMode == CZynScrollBar::OwnColors && bar.m_Colors.clrTrack != NoColor) {
        dc->FillSolidRect(rect, bar.m_Colors.clrTrack);
        return;
    }
    CZynVisualManager& theme = *CZynVisualManager::GetInstance();
    if (bar.m_nDrawMode != CZynScrollBar::ThemeDraw || !theme.DrawsOwnScrollBars())
        dc->FillRect(rect, &SystemInfo().m_brBtnFace);
    else if (m_wndHorzScrollBar.GetImpl().m_bCompact)
        m_pCurrentView->OnFillBackground(dc, rect);
    else
        theme.DrawScrollBarTrack(dc, &m_wndHorzScrollBar, rect, TRUE, FALSE, FALSE, FALSE, FALSE);
}

void CZynPlannerManagerCtrl::OnNcPaint()
{
    // Without a border, or with an unthemed one, the system does the drawing.
    if (m_bThemedBorder && CZynCommonTools::GetBorderType(this))
        Theme().DrawControlNcBorder(this);
    else
        Default();
}

LRESULT CZynPlannerManagerCtrl::OnEraseCompactScrollBar(WPARAM, LPARAM lParam)
{
    // A compact bar lies over the view's background, so the view fills in what is behind it.
    const auto* info = reinterpret_cast<const CZynScrollBarDrawInfo*>(lParam);
    if (m_pCurrentView && info)
        m_pCurrentView->OnFillBackground(info->pDC, info->rect);
    return TRUE;
}

// --- What changes the layout

void CZynPlannerManagerCtrl::OnSize(UINT type, int cx, int cy)
{
    CZynWnd::OnSize(type, cx, cy);
    AdjustLayout(TRUE);
}

void CZynPlannerManagerCtrl::OnSettingChange(UINT flags, LPCTSTR section)
{
    CZynWnd::OnSettingChange(flags, section);
    // While the mouse is captured the layout stays as it is, so that nothing moves under a drag.
    if (!m_bCaptured)
        AdjustLayout(TRUE);
}

LRESULT CZynPlannerManagerCtrl::OnSetFont(WPARAM wParam, LPARAM)
{
    // Just the handle is stored; as usual with WM_SETFONT, the font stays with the sender and must
    // outlive its use here.
    m_hFont = HFONT(wParam);
    // The views that aren't shown get the font as well, so that it is right when one of them is
    // chosen later.
    for (auto& view : m_pViews) {
        if (view)
            view->SetFont(m_hFont);
    }
    AdjustLayout(TRUE);
    return 0;
}

LRESULT CZynPlannerManagerCtrl::OnGetFont(WPARAM, LPARAM)
{
    // Unlike a standard control, which answers null for the system font, this one names the font
    // that it really uses.
    return LRESULT(m_hFont ? m_hFont : HFONT(CZynCommonTools::GetRegularFont(this)->GetSafeHandle()));
}

LRESULT CZynPlannerManagerCtrl::OnDpiChangedAfterParent(WPARAM, LPARAM)
{
    Default();
    // The pictures come before the layout, which would otherwise reckon with sizes for the old
    // resolution.
    CZynDpiContextScope resolution(this);
    if (m_pClockIcons)
        m_pClockIcons->Reset();
    // Icons that nobody has needed yet are left alone; they are loaded at their first use.
    if (IconRecord().isLoaded) {
        const auto source = IconRecord().source;
        LoadStandardIcons(source.id, source.width, source.transparentColor, source.scale, source.altImages);
    }
    // Pictures from the host aren't loaded again here, since their resource isn't remembered.
    if (m_bDefaultImages)
        SetImages(0, Magenta, TRUE);
    AdjustLayout(FALSE);
    // The scroll bars are children and have to be repainted too.
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN);
    return 0;
}

LRESULT CZynPlannerManagerCtrl::OnChangeVisualManager(WPARAM, LPARAM)
{
    // Whether our arrows are inverted depends on the theme's window colour, so they are made anew;
    // the host's stay.
    if (m_bDefaultImages) {
        CZynDpiContextScope resolution(this);
        SetImages(0, Magenta, TRUE);
    }
    AdjustLayout(TRUE);
    return 0;
}

LRESULT CZynPlannerManagerCtrl::OnSetControlVisualManagerMode(WPARAM wParam, LPARAM lParam)
{
    const BOOL changes = (wParam != 0) != (m_bThemedBorder != FALSE); // else the bars are as the host wants them
    m_bThemedBorder = wParam != 0;
    for (CZynScrollBar* bar : {&m_wndHeaderScrollBar, &m_wndVertScrollBar, &m_wndHorzScrollBar}) {
        // Bars with colours of their own keep them whatever the mode.
        if (changes && bar->m_nDrawMode != CZynScrollBar::OwnColors)
            bar->m_nDrawMode = wParam ? CZynScrollBar::ThemeDraw : CZynScrollBar::SystemDraw;
        if (changes && bar->GetSafeHwnd())
            bar->Invalidate();
    }
    // The base class gets the message too, after the bars have been switched.
    return CZynWnd::OnSetControlVisualManagerMode(wParam, lParam);
}
