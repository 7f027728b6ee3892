#pragma once
// What every window of the library needs now and then: sizes for its monitor's resolution, fonts, cursors and icons,
// monitors and frames, docking, rectangles, texts, numbers and dates, keyboard and wheel. A window argument may be
// null, or &CWnd::wndTop for the window whose drawing is under way.

#include "core/ZynSystemInfo.h"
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
    explicit CZynDpiContextScope(const CWnd* pWnd);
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
    static double GetDpiScale(const CWnd* pWnd);
    static UINT GetDpiForWindow(const CWnd* pWnd);
    static UINT GetSystemDpi();
    static CZynDpiMetrics* GetDpiMetrics(const CWnd* pWnd); // never null
    static int GetSystemMetricsForDpi(int nIndex, UINT nDpi);
    static int GetSystemMetricsForWindow(const CWnd* pWnd, int nIndex);

    // From pixels at 96 DPI to the window's; halves are rounded away from zero.
    static int ScaleByDpi(int nValue, const CWnd* pWnd);
    static CPoint ScalePointByDpi(int x, int y, const CWnd* pWnd);
    static CRect ScaleRectByDpi(CRect rect, const CWnd* pWnd, BOOL bAroundCenter = FALSE);
    static double ScaleDoubleByDpi(double dValue, const CWnd* pWnd);
    static float ScaleFloatByDpi(float fValue, const CWnd* pWnd);
    static CZynPoint ScalePointFByDpi(const CZynPoint& point, const CWnd* pWnd);
    static CZynSize ScalePointFByDpi(const CZynSize& size, const CWnd* pWnd);
    static CZynRect ScaleRectFByDpi(const CZynRect& rect, const CWnd* pWnd, BOOL bAroundCenter = FALSE);
    static CSize GetScaledImageSize(CZynImageStrip& strip, const CWnd* pWnd); // scales a strip once
    static void ScaleVisualContainerByDpi(CZynVisualContainer* pContainer, int nObjectOption, const CWnd* pWnd);

    static int ScaleByDpiRatio(int nValue, UINT nDpiFrom, UINT nDpiTo);
    static CPoint ScalePointByDpiRatio(int x, int y, UINT nDpiFrom, UINT nDpiTo);
    static double ScaleDoubleByDpiRatio(double dValue, UINT nDpiFrom, UINT nDpiTo);
    static int PointsToPixels(int nPoints, const CWnd* pWnd = nullptr);
    static int PixelsToPoints(int nPixels, const CWnd* pWnd = nullptr);

    // --- Fonts. They belong to the record or to the hosting dialog; use them and forget them.

    static CFont* GetRegularFont(const CWnd* pWnd, BOOL bDialogFont = FALSE);
    static CFont* GetBoldFont(const CWnd* pWnd, BOOL bDialogFont = FALSE);
    static CFont* GetUnderlineFont(const CWnd* pWnd, BOOL bDialogFont = FALSE);
    static CFont* GetSmallFont(const CWnd* pWnd, BOOL bDialogFont = FALSE);
    static CFont* GetLargeFont(const CWnd* pWnd, BOOL bDialogFont = FALSE);
    static CFont* GetLightFont(const CWnd* pWnd, BOOL bDialogFont = FALSE);
    static CFont* GetMediumFont(const CWnd* pWnd, BOOL bDialogFont = FALSE);
    static CFont* GetDefaultGuiFont(const CWnd* pWnd, BOOL bDialogFont = FALSE);
    static CFont* GetDefaultGuiUnderlineFont(const CWnd* pWnd, BOOL bDialogFont = FALSE);
    static CFont* GetDefaultGuiBoldFont(const CWnd* pWnd, BOOL bDialogFont = FALSE);
    static CFont* GetTooltipFont(const CWnd* pWnd);
    static CFont* GetVertFont(const CWnd* pWnd);
    static CFont* GetVertUpFont(const CWnd* pWnd);
    static CFont* GetEnlargedFont(const CWnd* pWnd);
    static CFont* GetEnlargedBoldFont(const CWnd* pWnd);
    static CFont* GetMarlettFont(const CWnd* pWnd);

    static CFont* GetHostDialogFont(const CWnd* pWnd, int nKind); // null without a hosting dialog of the library
    static CZynDialogSupport* GetDialogSupport(CWnd* pWnd);
    static BOOL GetParentDialogFont(HWND hwnd, HFONT& hFont, BOOL bTwoLevels);
    static BOOL ValidateFont(HFONT& hFont); // a dead font becomes null
    static CFont* GetWindowFont(const CWnd* pWnd, BOOL bRegular = TRUE);

    static int GetTextHeight(const CWnd* pWnd, BOOL bHorz = TRUE);
    static int GetTextMargin(const CWnd* pWnd, BOOL bHorz = TRUE);
    static int GetTextWidth(const CWnd* pWnd, BOOL bHorz = TRUE);
    static int GetLargeTextHeight(const CWnd* pWnd, BOOL bDialogFont = FALSE);
    static int GetMediumTextHeight(const CWnd* pWnd, BOOL bDialogFont = FALSE);
    static CString GetGlyphFontName(const CString& strFace);

    // --- Cursors and icons. What a Get returns stays in the cache; what a Create or Load returns is the caller's.

    static HCURSOR GetSizingCursor(BOOL bHorz, const CWnd* pWnd);
    static HCURSOR GetSizeAllCursor(const CWnd* pWnd);
    static HCURSOR GetTabDragCursor(const CWnd* pWnd);
    static HCURSOR GetTabDragOutsideCursor(const CWnd* pWnd);
    static HCURSOR GetMarginCursor(const CWnd* pWnd);
    static HCURSOR GetMagnifyCursor(const CWnd* pWnd);
    static HCURSOR LoadCursorForDpi(UINT nId, const CWnd* pWnd);

    static CSize GetSmallIconSize(const CWnd* pWnd);
    static CSize GetLargeIconSize(const CWnd* pWnd);
    static HICON GetStandardIcon(const CWnd* pWnd, UINT_PTR nId, BOOL bLarge);
    static CSize GetIconSize(HICON hIcon);
    static UINT GetDrawIconFlags(const CWnd* pWnd);
    static HICON GetWindowSmallIcon(CWnd* pWnd, BOOL& bDestroy, BOOL bNoDefault = FALSE);
    static HICON CreateGrayIcon(HICON hIcon);
    static HICON CreateInvertedIcon(HICON hIcon);
    static CRect DrawIconAligned(CDC* pDC, HICON hIcon, CRect rect, int nHorzAlign, int nVertAlign, const CWnd* pWnd,
                                 BOOL bGray = FALSE);
    static int ValidateImageListIndex(HIMAGELIST hList, int nIndex);
    static BOOL CreateSearchIcons(HICON& hEnabled, HICON& hDisabled, const CWnd* pWnd, BOOL bThemed);
    static BOOL DrawSearchIcon(CDC* pDC, int left, int top, int right, int bottom, BOOL bEnabled, const CWnd* pWnd,
                               BOOL bFit, BOOL bThemed);

    // --- Windows, frames and monitors

    static CSize GetFrameBorderSize(const CWnd* pWnd);
    static CSize CalcFrameBorderSize(DWORD dwStyle, UINT nDpi);
    static CSize GetCaptionButtonSize(const CWnd* pWnd, UINT nSysCommand);
    static CSize GetFrameCaptionButtonSize(const CWnd* pWnd);
    static CRect GetMonitorRectFromWindow(const CWnd* pWnd, BOOL bWorkArea = TRUE);
    static CRect GetMonitorRectFromPoint(POINT point, BOOL bWorkArea = TRUE);
    static CRect GetMonitorRectFromRect(const RECT& rect, BOOL bWorkArea = TRUE);
    static void AdjustRectToWorkArea(CRect& rect, BOOL bFromScreen);
    static BOOL IsWindowRTL(const CWnd* pWnd);
    static int GetBorderType(const CWnd* pWnd); // 0 none, 1 static edge, 2 border or client edge
    static BOOL IsWindowClass(const CWnd* pWnd, LPCWSTR lpszClass, LPCWSTR lpszOtherClass = nullptr);
    static BOOL IsFocusCueVisible(const CWnd* pWnd);
    static BOOL IsInActivePopupMenu(const CWnd* pWnd);
    static BOOL IsFocusedViewHighlighted(const CWnd* pWnd, BOOL* pbActive = nullptr);
    static BOOL RedrawWindowTree(CWnd* pWnd, UINT nFlags, BOOL bChildren);
    static void SetDropShadow(CWnd* pWnd, BOOL bOn);
    static void RemoveSizingCommands(CWnd* pWnd);
    static BOOL ShowFrameSystemMenu(CWnd* pBar, int x, int y, BOOL bLibraryMenu);
    static BOOL UpdateClassBackground(CWnd* pWnd);
    static BOOL EnableMainWindow(CWnd* pWnd, BOOL bEnable, CWnd* pKeepEnabled = nullptr);

    // --- Docking

    struct DockDrag {
        CZynDockManager* pDockManager = nullptr;
        CWnd* pWnd = nullptr;    // what is dragged
        CPoint point;            // on the screen
        CRect rect;              // out: where it would stand
        BOOL bDock = FALSE;      // out
        CWnd* pTarget = nullptr; // out
    };
    static CZynDockManager* GetDockManager(CWnd* pWnd);
    // The edge at which the point asks for docking: of the pane, or of the rectangle where no pane is given.
    static BOOL GetDockAlignment(CPoint point, CWnd* pPane, int nSensitivity, CZynDockManager* pDockManager,
                                 BOOL bOuter, DWORD& dwAlignment, DWORD dwAllowed = CBRS_ALIGN_ANY,
                                 const RECT* pRect = nullptr);
    static BOOL FindDockTarget(CZynDockManager* pDockManager, CPoint point, CWnd*& pTarget, DWORD& dwAlignment,
                               BOOL& bOuter, BOOL& bTabArea);
    static void CalcDockTarget(DockDrag& drag);
    // The same among the panes of one group.
    static BOOL FindContainerPlace(CZynBarContainerManager& manager, CPoint point, CZynDockingControlBar*& pTarget,
                                   DWORD& dwAlignment, BOOL& bTab);
    static void CalcContainerDockRect(CZynBarContainerManager& manager, CWnd* pDragged, CPoint point, CRect& rect,
                                      BOOL& bTab, CZynDockingControlBar*& pTarget);
    static BOOL CanBeAttached(CWnd* pWnd);
    static BOOL IsFloatMulti(CWnd* pWnd); // it may float together with other panes
    static void ReparentBars(const CObList& lstBars, CWnd* pNewParent, BOOL bVisibleOnly);
    static void ClampRectToMonitor(CRect& rect, const RECT* pMargins = nullptr);
    static void RecalcFrameLayout(CZynDockManager* pDockManager, BOOL bForce = FALSE, BOOL bHidden = FALSE,
                                  BOOL bFrameChanged = FALSE);

    // --- Rectangles and drawing

    enum { AlignNear = 0, AlignRight = 2, AlignCenter = 6, AlignBottom = 8 };
    static CRect AlignRect(CRect rect, CSize size, int nHorz, int nVert, BOOL bRoundUp = FALSE);
    static CZynRect AlignRectF(const CZynRect& rect, const CZynSize& size, int nHorz, int nVert);
    static CRect& RotateRect(CRect& rect, int nAngle);
    static CRect InterpolateRect(const CRect& rectStart, const CRect& rectEnd, double dProgress);
    static CRect CalcProgressRect(CRect rect, int nMin, int nMax, int nPos, BOOL bVert, int nMarquee = 0);
    static CRect GetNonClientPaintRect(CWnd* pWnd, CDC* pDC = nullptr); // keeps the client area from being painted
    static int DrawTextWithHighlight(CDC* pDC, const CString& strText, CRect rect, UINT nFormat, int nStart,
                                     int nLength, COLORREF clrBack, COLORREF clrText);
    static BOOL DrawParentBackground(CWnd* pWnd, CDC* pDC, const RECT* pRect = nullptr);
    static BOOL CaptureWindowBitmap(CBitmap& bitmap, CWnd* pWnd = nullptr);

    // --- Texts, paths and resources

    static void RemoveAmpersands(CString& strText, BOOL bDoubledAsSingle = TRUE);
    static TCHAR GetMnemonicChar(const CString& strText); // 0 without one
    static BOOL AppendBackslash(CString& strPath, BOOL bSlashCounts = FALSE);
    static void SplitPath(LPCWSTR lpszPath, LPWSTR lpszDrive, LPWSTR lpszDir, LPWSTR lpszName, LPWSTR lpszExt);
    static void MakePath(LPWSTR lpszPath, LPCWSTR lpszDrive, LPCWSTR lpszDir, LPCWSTR lpszName, LPCWSTR lpszExt);
    static CString GetFileExtension(const CString& strPath); // with its dot
    static BOOL UnquoteAndExpand(CString& strText);
    static BOOL MapUncPathToDrive(CString& strPath);

    static int SplitString(const CString& strText, LPCWSTR lpszDelimiters, CStringArray& arParts, int nCase = 0,
                           BOOL bKeepEmpty = FALSE);
    static int SplitString(const CString& strText, LPCWSTR lpszDelimiters, CStringList& lstParts, int nCase = 0,
                           BOOL bKeepEmpty = FALSE);
    static void AddQuotedItem(CString& strList, const CString& strItem, BOOL bPrepend = FALSE, TCHAR cDelimiter = u',',
                              TCHAR cQuote = u'"');
    static CString GetNextToken(const CString& strText, int& nPos, LPCWSTR lpszDelimiters, TCHAR cQuote = u'"');
    static void CopyString(LPWSTR lpszBuffer, int nSize, LPCWSTR lpszText); // cut to the buffer
    static int CopyStringToBuffer(const CString& strText, LPWSTR lpszBuffer, int nSize);

    static void AppendFilterSuffix(CString& strFilter, OPENFILENAME& ofn, CDocTemplate* pTemplate,
                                   CString* pstrDefaultExt);
    static void AppendAllFilesFilter(CString& strFilter);
    static void GetUrlPrefixes(CStringList& lstPrefixes);
    static BOOL IsUrl(CString strText);

    static int LoadStringForLanguage(HINSTANCE hInstance, UINT nId, LPWSTR lpszBuffer, int nSize, WORD wLanguage);
    static CString LoadTooltipText(UINT nId);
    static BOOL FillComboFromResource(CWnd* pDialog, UINT nControlId, TCHAR cDelimiter, UINT nStringId = 0);
    static HMODULE LoadDll(LPCWSTR lpszName); // the application is asked first
    static TCHAR GetDecimalSeparator();
    static CRuntimeClass* FindRuntimeClass(LPCSTR lpszName);
    static CRuntimeClass* FindRuntimeClass(LPCWSTR lpszName);
    static BOOL IsWorkspaceLoadingState();

    // --- Colours, numbers and dates

    static CString ColorToString(COLORREF clr);
    static COLORREF StringToColor(CString strText, BOOL bStrict = FALSE, COLORREF clrDefault = COLORREF(-1));
    static CString ColorToHexString(COLORREF clr, BOOL bUpperCase = FALSE);
    static double ParseNumber(CString strText, VARTYPE* pType = nullptr, LPCWSTR lpszPoints = u".");
    static BOOL StringToDouble(const CString& strText, double& dValue);
    static BOOL CurrencyToString(CString& strText, const CY& currency);
    static BOOL DecimalToString(CString& strText, const DECIMAL& decimal);
    static BOOL StringToCurrency(CY& currency, LPCWSTR lpszText);
    static BOOL StringToDecimal(DECIMAL& decimal, LPCWSTR lpszText);
    static void VariantFromString(VARIANT& variant, CString strText, VARTYPE type, LPCWSTR lpszFormat = nullptr);
    static void VariantFromInt(VARIANT& variant, int nValue, VARTYPE type);

    static BOOL IsLeapYear(int nYear);
    static int GetDaysInMonth(int nMonth, int nYear);
    // The first day of a week counts from 0, which is Sunday; the rule is the locale's for the first week of a year.
    static void GetWeekStart(COleDateTime& dateStart, const COleDateTime& date, int nFirstDay);
    static int GetWeekNumber(const COleDateTime& date, int nFirstDay, int nRule);

    // --- Keyboard, mouse and editing

    static BOOL ProcessEditKey(CWnd* pWnd, UINT nKey, BOOL bCanEdit, BOOL* pbChanged = nullptr);
    static void NotifyReleasedCapture(CWnd* pControl);
    static BOOL SetupAutoComplete(HWND hwndEdit, BOOL bFoldersOnly, LPCWSTR lpszFolder = nullptr, int nMode = 2,
                                  int nEditOption = 0);
    static BOOL RouteMouseWheel(WPARAM wParam, LPARAM lParam);
    static BOOL TrackMouseLeave(CWnd* pWnd, DWORD dwFlags = TME_LEAVE, DWORD dwHoverTime = 0, BOOL bSystem = TRUE);
    static BOOL IsDragDistanceExceeded(CPoint point1, CPoint point2);
    static BOOL IsPrimaryMouseButtonDown();
    static int GetWheelScrollAmount(BOOL bLines = TRUE, int nDefault = 3);
    // A part of a notch counts as a whole one.
    static int NormalizeWheelDelta(int nDelta, BOOL bNotches = FALSE);
    static float NormalizeWheelDelta(float fDelta, BOOL bNotches = FALSE);
    static double NormalizeWheelDelta(double dDelta, BOOL bNotches = FALSE);
};
