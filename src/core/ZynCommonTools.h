#pragma once
// What every window of the library needs now and then: sizes for its monitor's resolution, fonts, cursors and icons,
// monitors and frames, docking, rectangles, texts, numbers and dates, keyboard and wheel. A window argument may be
// null, or &CWnd::wndTop for the window whose drawing is under way.

#include "core/ZynSystemInfo.h"
#include "drawing/NoColor.h"
#include "graphics/ZynRect.h"

class CZynBarContainerManager;
class CZynDialogSupport;
class CZynDockingControlBar;
class CZynDockManager;
class CZynImageStrip;
class CZynVisualContainer;
struct OPENFILENAME;

// While it lives, its window is the one whose resolution counts for drawing code that knows no window.
class CZynDpiContextScope
{
public:
    explicit CZynDpiContextScope(const CWnd* window);
    virtual ~CZynDpiContextScope();
    CZynDpiContextScope(const CZynDpiContextScope&) = delete;

private:
    HWND m_hwnd;
};

class CZynCommonTools
{
public:
    // The main window is a dialog or property sheet; bars then behave as a dialog's. Never reset.
    static inline BOOL m_bDialogApp = FALSE;
    static inline BOOL m_bClampAtCursor = FALSE;  // ClampRectToMonitor takes the monitor under the mouse
    static inline BOOL m_bFollowOwner = FALSE;    // GetDockManager asks a floating frame's owner, not its parent
    static inline BOOL m_bStripMnemonics = TRUE;  // RemoveAmpersands works; buttons, menus and tips ask too
    static inline BOOL m_bFrameMaximized = FALSE; // RecalcFrameLayout resizes a maximized frame
    static const COleDateTime& GetNullDate();     // stands for no date: 0, and valid

    // --- Resolution

    static HWND GetDpiContextHwnd();
    static CWnd* GetDpiContextWnd();
    static double GetDpiScale(const CWnd* window);
    static UINT GetDpiForWindow(const CWnd* window);
    static UINT GetSystemDpi();
    static CZynDpiMetrics* GetDpiMetrics(const CWnd* window); // never null
    static int GetSystemMetricsForDpi(int index, UINT dpi);
    static int GetSystemMetricsForWindow(const CWnd* window, int index);

    // From pixels at 96 DPI to the window's; halves are rounded away from zero.
    static int ScaleByDpi(int value, const CWnd* window);
    static CPoint ScalePointByDpi(int x, int y, const CWnd* window);
    static CRect ScaleRectByDpi(CRect rect, const CWnd* window, BOOL aroundCenter = FALSE);
    static double ScaleDoubleByDpi(double value, const CWnd* window);
    static float ScaleFloatByDpi(float value, const CWnd* window);
    static CZynPoint ScalePointFByDpi(const CZynPoint& point, const CWnd* window);
    static CZynSize ScalePointFByDpi(const CZynSize& size, const CWnd* window);
    static CZynRect ScaleRectFByDpi(const CZynRect& rect, const CWnd* window, BOOL aroundCenter = FALSE);
    static CSize GetScaledImageSize(CZynImageStrip& strip, const CWnd* window); // scales a strip once
    static void ScaleVisualContainerByDpi(CZynVisualContainer* container, int objectOption, const CWnd* window);

    static int ScaleByDpiRatio(int value, UINT dpiFrom, UINT dpiTo);
    static CPoint ScalePointByDpiRatio(int x, int y, UINT dpiFrom, UINT dpiTo);
    static double ScaleDoubleByDpiRatio(double value, UINT dpiFrom, UINT dpiTo);
    static int PointsToPixels(int points, const CWnd* window = nullptr);
    static int PixelsToPoints(int pixels, const CWnd* window = nullptr);

    // --- Fonts. They belong to the record or to the hosting dialog; use them and forget them.

    static CFont* GetRegularFont(const CWnd* window, BOOL dialogFont = FALSE);
    static CFont* GetBoldFont(const CWnd* window, BOOL dialogFont = FALSE);
    static CFont* GetUnderlineFont(const CWnd* window, BOOL dialogFont = FALSE);
    static CFont* GetSmallFont(const CWnd* window, BOOL dialogFont = FALSE);
    static CFont* GetLargeFont(const CWnd* window, BOOL dialogFont = FALSE);
    static CFont* GetLightFont(const CWnd* window, BOOL dialogFont = FALSE);
    static CFont* GetMediumFont(const CWnd* window, BOOL dialogFont = FALSE);
    static CFont* GetDefaultGuiFont(const CWnd* window, BOOL dialogFont = FALSE);
    static CFont* GetDefaultGuiUnderlineFont(const CWnd* window, BOOL dialogFont = FALSE);
    static CFont* GetDefaultGuiBoldFont(const CWnd* window, BOOL dialogFont = FALSE);
    static CFont* GetTooltipFont(const CWnd* window);
    static CFont* GetVertFont(const CWnd* window);
    static CFont* GetVertUpFont(const CWnd* window);
    static CFont* GetEnlargedFont(const CWnd* window);
    static CFont* GetEnlargedBoldFont(const CWnd* window);
    static CFont* GetMarlettFont(const CWnd* window);

    static CFont* GetHostDialogFont(const CWnd* window, int kind); // null without a hosting dialog of the library
    static CZynDialogSupport* GetDialogSupport(CWnd* window);
    static BOOL GetParentDialogFont(HWND hwnd, HFONT& font, BOOL twoLevels);
    static BOOL ValidateFont(HFONT& font); // a dead font becomes null
    static CFont* GetWindowFont(const CWnd* window, BOOL regular = TRUE);

    static int GetTextHeight(const CWnd* window, BOOL horz = TRUE);
    static int GetTextMargin(const CWnd* window, BOOL horz = TRUE);
    static int GetTextWidth(const CWnd* window, BOOL horz = TRUE);
    static int GetLargeTextHeight(const CWnd* window, BOOL dialogFont = FALSE);
    static int GetMediumTextHeight(const CWnd* window, BOOL dialogFont = FALSE);
    static CString GetGlyphFontName(const CString& face);

    // --- Cursors and icons. What a Get returns stays in the cache; what a Create or Load returns is the caller's.

    static HCURSOR GetSizingCursor(BOOL horz, const CWnd* window);
    static HCURSOR GetSizeAllCursor(const CWnd* window);
    static HCURSOR GetTabDragCursor(const CWnd* window);
    static HCURSOR GetTabDragOutsideCursor(const CWnd* window);
    static HCURSOR GetMarginCursor(const CWnd* window);
    static HCURSOR GetMagnifyCursor(const CWnd* window);
    static HCURSOR LoadCursorForDpi(UINT id, const CWnd* window);

    static CSize GetSmallIconSize(const CWnd* window);
    static CSize GetLargeIconSize(const CWnd* window);
    static HICON GetStandardIcon(const CWnd* window, UINT_PTR id, BOOL large);
    static CSize GetIconSize(HICON icon);
    static UINT GetDrawIconFlags(const CWnd* window);
    static HICON GetWindowSmallIcon(CWnd* window, BOOL& destroy, BOOL noDefault = FALSE);
    static HICON CreateGrayIcon(HICON icon);
    static HICON CreateInvertedIcon(HICON icon);
    static CRect DrawIconAligned(CDC* dc, HICON icon, CRect rect, int horzAlign, int vertAlign, const CWnd* window,
                                 BOOL gray = FALSE);
    static int ValidateImageListIndex(HIMAGELIST list, int index);
    static BOOL CreateSearchIcons(HICON& enabled, HICON& disabled, const CWnd* window, BOOL themed);
    static BOOL DrawSearchIcon(CDC* dc, int left, int top, int right, int bottom, BOOL enabled, const CWnd* window,
                               BOOL fit, BOOL themed);

    // --- Windows, frames and monitors

    static CSize GetFrameBorderSize(const CWnd* window);
    static CSize CalcFrameBorderSize(DWORD style, UINT dpi);
    static CSize GetCaptionButtonSize(const CWnd* window, UINT sysCommand);
    static CSize GetFrameCaptionButtonSize(const CWnd* window);
    static CRect GetMonitorRectFromWindow(const CWnd* window, BOOL workArea = TRUE);
    static CRect GetMonitorRectFromPoint(POINT point, BOOL workArea = TRUE);
    static CRect GetMonitorRectFromRect(const RECT& rect, BOOL workArea = TRUE);
    static void AdjustRectToWorkArea(CRect& rect, BOOL fromScreen);
    static BOOL IsWindowRTL(const CWnd* window);
    static int GetBorderType(const CWnd* window); // 0 none, 1 static edge, 2 border or client edge
    static BOOL IsWindowClass(const CWnd* window, LPCWSTR runtimeClass, LPCWSTR otherClass = nullptr);
    static BOOL IsFocusCueVisible(const CWnd* window);
    static BOOL IsInActivePopupMenu(const CWnd* window);
    static BOOL IsFocusedViewHighlighted(const CWnd* window, BOOL* active = nullptr);
    static BOOL RedrawWindowTree(CWnd* window, UINT flags, BOOL children);
    static void SetDropShadow(CWnd* window, BOOL on);
    static void RemoveSizingCommands(CWnd* window);
    static BOOL ShowFrameSystemMenu(CWnd* bar, int x, int y, BOOL libraryMenu);
    static BOOL UpdateClassBackground(CWnd* window);
    static BOOL EnableMainWindow(CWnd* window, BOOL enable, CWnd* keepEnabled = nullptr);

    // --- Docking

    struct DockDrag {
        CZynDockManager* pDockManager = nullptr;
        CWnd* pWnd = nullptr;    // what is dragged
        CPoint point;            // on the screen
        CRect rect;              // out: where it would stand
        BOOL bDock = FALSE;      // out
        CWnd* pTarget = nullptr; // out
    };
    static CZynDockManager* GetDockManager(CWnd* window);
    // The edge at which the point asks for docking: of the pane, or of the rectangle where no pane is given.
    static BOOL GetDockAlignment(CPoint point, CWnd* pane, int sensitivity, CZynDockManager* dockManager, BOOL outer,
                                 DWORD& alignment, DWORD allowed = CBRS_ALIGN_ANY, const RECT* area = nullptr);
    static BOOL FindDockTarget(CZynDockManager* dockManager, CPoint point, CWnd*& target, DWORD& alignment, BOOL& outer,
                               BOOL& tabArea);
    static void CalcDockTarget(DockDrag& drag);
    // The same among the panes of one group.
    static BOOL FindContainerPlace(CZynBarContainerManager& manager, CPoint point, CZynDockingControlBar*& target,
                                   DWORD& alignment, BOOL& tab);
    static void CalcContainerDockRect(CZynBarContainerManager& manager, CWnd* dragged, CPoint point, CRect& rect,
                                      BOOL& tab, CZynDockingControlBar*& target);
    static BOOL CanBeAttached(CWnd* window);
    static BOOL IsFloatMulti(CWnd* window); // it may float together with other panes
    static void ReparentBars(const CObList& bars, CWnd* newParent, BOOL visibleOnly);
    static void ClampRectToMonitor(CRect& rect, const RECT* margins = nullptr);
    static void RecalcFrameLayout(CZynDockManager* dockManager, BOOL force = FALSE, BOOL hidden = FALSE,
                                  BOOL frameChanged = FALSE);

    // --- Rectangles and drawing

    enum { AlignNear = 0, AlignRight = 2, AlignCenter = 6, AlignBottom = 8 };
    static CRect AlignRect(CRect rect, CSize size, int horz, int vert, BOOL roundUp = FALSE);
    static CZynRect AlignRectF(const CZynRect& rect, const CZynSize& size, int horz, int vert);
    static CRect& RotateRect(CRect& rect, int angle);
    static CRect InterpolateRect(const CRect& startRect, const CRect& endRect, double progress);
    static CRect CalcProgressRect(CRect rect, int min, int max, int pos, BOOL vert, int marquee = 0);
    static CRect GetNonClientPaintRect(CWnd* window, CDC* dc = nullptr); // keeps the client area from being painted
    static int DrawTextWithHighlight(CDC* dc, const CString& text, CRect rect, UINT format, int start, int length,
                                     COLORREF backColor, COLORREF textColor);
    static BOOL DrawParentBackground(CWnd* window, CDC* dc, const RECT* rect = nullptr);
    static BOOL CaptureWindowBitmap(CBitmap& bitmap, CWnd* window = nullptr);

    // --- Texts, paths and resources

    static void RemoveAmpersands(CString& text, BOOL doubledAsSingle = TRUE);
    static TCHAR GetMnemonicChar(const CString& text); // 0 without one
    static BOOL AppendBackslash(CString& path, BOOL slashCounts = FALSE);
    static void SplitPath(LPCWSTR path, LPWSTR drive, LPWSTR dir, LPWSTR name, LPWSTR ext);
    static void MakePath(LPWSTR path, LPCWSTR drive, LPCWSTR dir, LPCWSTR name, LPCWSTR ext);
    static CString GetFileExtension(const CString& path); // with its dot
    static BOOL UnquoteAndExpand(CString& text);
    static BOOL MapUncPathToDrive(CString& path);

    static int SplitString(const CString& text, LPCWSTR delimiters, CStringArray& parts, int letterCase = 0,
                           BOOL keepEmpty = FALSE);
    static int SplitString(const CString& text, LPCWSTR delimiters, CStringList& parts, int letterCase = 0,
                           BOOL keepEmpty = FALSE);
    static void AddQuotedItem(CString& list, const CString& item, BOOL prepend = FALSE, TCHAR delimiter = u',',
                              TCHAR quote = u'"');
    static CString GetNextToken(const CString& text, int& pos, LPCWSTR delimiters, TCHAR quote = u'"');
    static void CopyString(LPWSTR buffer, int size, LPCWSTR text); // cut to the buffer
    static int CopyStringToBuffer(const CString& text, LPWSTR buffer, int size);

    static void AppendFilterSuffix(CString& filter, OPENFILENAME& ofn, CDocTemplate* docTemplate, CString* defaultExt);
    static void AppendAllFilesFilter(CString& filter);
    static void GetUrlPrefixes(CStringList& prefixes);
    static BOOL IsUrl(CString text);

    static int LoadStringForLanguage(HINSTANCE instance, UINT id, LPWSTR buffer, int size, WORD language);
    static CString LoadTooltipText(UINT id);
    static BOOL FillComboFromResource(CWnd* dialog, UINT controlId, TCHAR delimiter, UINT stringId = 0);
    static HMODULE LoadDll(LPCWSTR name); // the application is asked first
    static TCHAR GetDecimalSeparator();
    static CRuntimeClass* FindRuntimeClass(LPCSTR name);
    static CRuntimeClass* FindRuntimeClass(LPCWSTR name);
    static BOOL IsWorkspaceLoadingState();

    // --- Colours, numbers and dates

    static CString ColorToString(COLORREF clr);
    static COLORREF StringToColor(CString text, BOOL strict = FALSE, COLORREF defaultColor = NoColor);
    static CString ColorToHexString(COLORREF clr, BOOL upperCase = FALSE);
    static double ParseNumber(CString text, VARTYPE* numberType = nullptr, LPCWSTR points = u".");
    static BOOL StringToDouble(const CString& text, double& value);
    static BOOL CurrencyToString(CString& text, const CY& currency);
    static BOOL DecimalToString(CString& text, const DECIMAL& decimal);
    static BOOL StringToCurrency(CY& currency, LPCWSTR text);
    static BOOL StringToDecimal(DECIMAL& decimal, LPCWSTR text);
    static void VariantFromString(VARIANT& variant, CString text, VARTYPE type, LPCWSTR format = nullptr);
    static void VariantFromInt(VARIANT& variant, int value, VARTYPE type);

    static BOOL IsLeapYear(int year);
    static int GetDaysInMonth(int month, int year);
    // The first day of a week counts from 0, which is Sunday; the rule is the locale's for the first week of a year.
    static void GetWeekStart(COleDateTime& dateStart, const COleDateTime& date, int firstDay);
    static int GetWeekNumber(const COleDateTime& date, int firstDay, int rule);

    // --- Keyboard, mouse and editing

    static BOOL ProcessEditKey(CWnd* window, UINT key, BOOL canEdit, BOOL* changed = nullptr);
    static void NotifyReleasedCapture(CWnd* control);
    static BOOL SetupAutoComplete(HWND hwndEdit, BOOL foldersOnly, LPCWSTR folder = nullptr, int mode = 2,
                                  int editOption = 0);
    static BOOL RouteMouseWheel(WPARAM wParam, LPARAM lParam);
    static BOOL TrackMouseLeave(CWnd* window, DWORD flags = TME_LEAVE, DWORD hoverTime = 0, BOOL system = TRUE);
    static BOOL IsDragDistanceExceeded(CPoint point1, CPoint point2);
    static BOOL IsPrimaryMouseButtonDown();
    static int GetWheelScrollAmount(BOOL lines = TRUE, int fallback = 3);
    // A part of a notch counts as a whole one.
    static int NormalizeWheelDelta(int delta, BOOL notches = FALSE);
    static float NormalizeWheelDelta(float delta, BOOL notches = FALSE);
    static double NormalizeWheelDelta(double delta, BOOL notches = FALSE);
};
