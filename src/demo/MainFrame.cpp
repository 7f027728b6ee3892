/*
 * Builds the program's window and keeps its bars in step with the view that is shown. The
 * constructor takes the stored settings before there is any bar; OnCreate makes the bars and then
 * applies the theme, which is read from the toolbar's boxes. The views' commands are numbered from
 * ID_VIEW_FIRST, so that one index, counted from 0, stands for a view, its name, its button and
 * its image. When the active view changes, OnActiveViewChanged brings the caption and the
 * shortcuts along.
 */
#include "demo/MainFrame.h"

#include "app/ZynWorkspace.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "demo/Panoply.h"
#include "menus/ZynOutlookWnd.h"
#include "resources/demo/Ids.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CMainFrame, CZynMultiViewFrameWnd)

BEGIN_MESSAGE_MAP(CMainFrame, CZynMultiViewFrameWnd)
ON_WM_CREATE()
ON_COMMAND_RANGE(ID_VIEW_FIRST, ID_VIEW_LAST, &CMainFrame::OnSelectView)
ON_UPDATE_COMMAND_UI_RANGE(ID_VIEW_FIRST, ID_VIEW_LAST, &CMainFrame::OnUpdateSelectView)
ON_COMMAND(ID_AUTO_HIDE_SCROLL_BARS, &CMainFrame::OnAutoHideScrollBars)
ON_UPDATE_COMMAND_UI(ID_AUTO_HIDE_SCROLL_BARS, &CMainFrame::OnUpdateAutoHideScrollBars)
ON_COMMAND(ID_THEME, &CMainFrame::OnChangeVisualManager)
ON_COMMAND(ID_ACCENT, &CMainFrame::OnChangeVisualManager)
ON_CONTROL(CBN_SELENDOK, ID_THEME, &CMainFrame::OnChangeVisualManager)
ON_CONTROL(CBN_SELENDOK, ID_ACCENT, &CMainFrame::OnChangeVisualManager)
ON_UPDATE_COMMAND_UI(ID_THEME, &CMainFrame::OnUpdateVisualManager)
ON_UPDATE_COMMAND_UI(ID_ACCENT, &CMainFrame::OnUpdateVisualManager)
END_MESSAGE_MAP()

namespace
{

const CStringArray& ViewNames()
{
    // The cast is unchecked: the application object has to be a CPanoplyApp.
    return static_cast<CPanoplyApp*>(AfxGetApp())->m_arViewNames;
}

}

// The stored numbers are taken as they are; CreateExplorerToolBar brings them into range once its
// boxes are filled.
CMainFrame::CMainFrame()
    : m_nVisualTheme(GetWorkspace()->GetInt(u"VisualManager")), m_nAccentColor(GetWorkspace()->GetInt(u"AccentColor"))
{
    SystemInfo().m_bAutoHideScrollBars = GetWorkspace()->GetInt(u"AutoHideScrollBars") != 0;
    CZynToolbarButton::m_bNormalizeDpi = TRUE;
    CZynToolBar::EnableButtonContentDialogs(TRUE, 1);
    m_bHistoryEnabled = TRUE;
    m_nActive = 0;
}

BOOL CMainFrame::PreCreateWindow(CREATESTRUCT& cs)
{
    // Without this style MFC doesn't add a document's name to the window's title.
    cs.style &= ~LONG(FWS_ADDTOTITLE);
    // The first time, before there is a place to come back to.
    CRect area = CZynCommonTools::GetMonitorRectFromPoint(CPoint(0, 0));
    // No larger than the monitor's area, centred across, with a third of the free height above. At
    // 100% scaling an area of 1920 by 1080 from 0, 0 gives a window of 1100 by 720 at 410, 120.
    cs.cx = std::min(area.Width(), CZynCommonTools::ScaleByDpi(1100, nullptr));
    cs.cy = std::min(area.Height(), CZynCommonTools::ScaleByDpi(720, nullptr));
    cs.x = area.left + (area.Width() - cs.cx) / 2;
    cs.y = area.top + (area.Height() - cs.cy) / 3;
    return CZynMultiViewFrameWnd::PreCreateWindow(cs);
}

// --- Bars

int CMainFrame::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynMultiViewFrameWnd::OnCreate(createStruct) == -1)
        return -1;
    SetMenu(nullptr);
    if (!CreateExplorerToolBar() || !CreateStatusBar() || !CreateShortcutsBar() || !CreateCaptionBar())
        return -1;
    // Comes last because it reads the boxes on the toolbar and scrolls the shortcuts pane, which
    // must exist by then.
    OnChangeVisualManager();
    return 0;
}

BOOL CMainFrame::CreateStatusBar()
{
    static const UINT indicators[] = {ID_SEPARATOR, ID_INDICATOR_CAPS, ID_INDICATOR_NUM, ID_INDICATOR_SCRL};
    m_wndStatusBar.m_bFitStretchPane = TRUE; // in a narrow window, too, the keys' states are whole
    return m_wndStatusBar.Create(this, WS_CHILD | WS_VISIBLE | CBRS_BOTTOM, AFX_IDW_STATUS_BAR) &&
           m_wndStatusBar.SetIndicators(indicators, int(std::size(indicators)));
}

BOOL CMainFrame::CreateCaptionBar()
{
    if (!m_wndCaptionBar.Create(WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS, this, IDC_CAPTION_BAR))
        return FALSE;
    // Begins with the first view, as m_nActive does. The list of names must not be empty here.
    m_wndCaptionBar.SetText(ViewNames()[0], CZynCaptionBar::ALIGN_RIGHT);
    m_wndCaptionBar.SetImage(IDR_VIEW_IMAGES, 0, CSize(16, 16), CZynCaptionBar::ALIGN_RIGHT);
    return TRUE;
}

BOOL CMainFrame::CreateShortcutsBar()
{
    CZynOutlookWnd::EnableAnimation();
    int width = CZynCommonTools::ScaleByDpi(150, this);
    if (!m_wndShortcutsBar.Create(u"Shortcuts", this, CRect(0, 0, width, width), IDC_SHORTCUTS_BAR,
                                  WS_CHILD | WS_VISIBLE | CBRS_LEFT))
        return FALSE;
    CZynOutlookWnd* pages = m_wndShortcutsBar.GetOutlookWnd();
    if (!pages)
        return FALSE;
    pages->SetIgnoreSingleTabMouse();

    constexpr DWORD style = WS_CHILD | WS_VISIBLE | CBRS_TOP | CBRS_HIDE_INPLACE | CBRS_GRIPPER;
    if (!m_wndShortcutsPane.Create(&m_wndShortcutsBar, style, IDC_VIEWS_PANE))
        return FALSE;
    // The pane's parent is the shortcuts bar; with the frame as its owner, the buttons' commands
    // arrive at OnSelectView.
    m_wndShortcutsPane.SetOwner(this);
    m_wndShortcutsPane.EnableTextLabels();
    m_wndShortcutsPane.EnableDocking(CBRS_ALIGN_ANY);
    m_wndShortcutsPane.SetFlatMode(CZynOutlookBarPane::FlatByTheme);
    FillViewsPane();
    pages->AddTab(&m_wndShortcutsPane, u"Views", -1, FALSE);
    return TRUE;
}

void CMainFrame::FillViewsPane()
{
    // Emptied first, so that filling it again doesn't double the buttons.
    m_wndShortcutsPane.RemoveAllButtons();
    m_wndShortcutsPane.ClearImages();
    m_wndShortcutsPane.LoadImages(IDR_VIEW_IMAGES, 32, 32);
    // The images have to stand in the order of the names: the third name gets the command
    // ID_VIEW_FIRST + 2 and image 2.
    for (INT_PTR i = 0; i < ViewNames().GetSize(); i++)
        m_wndShortcutsPane.AddButton(ViewNames()[i], ID_VIEW_FIRST + UINT(i), int(i));
}

// --- Views

void CMainFrame::ShowEditor()
{
    // A position in the list of views, so it has to follow any change of their order.
    constexpr int Editor = 4;
    if (GetView(Editor))
        SelectView(Editor);
    else // the views are still to come
        m_nActive = Editor;
}

void CMainFrame::OnSelectView(UINT id)
{
    SelectView(int(id - ID_VIEW_FIRST));
}

void CMainFrame::OnUpdateSelectView(CCmdUI* cmdUI)
{
    int index = int(cmdUI->m_nID - ID_VIEW_FIRST);
    cmdUI->Enable(m_wndShortcutsBar.IsViewAvailable(index));
    cmdUI->SetCheck(index == GetActiveViewIndex());
}

void CMainFrame::OnActiveViewChanged(int index)
{
    // An index without an entry empties the caption's text, so the name of the earlier view
    // doesn't stay.
    const CZynMultiViewEntry* entry = m_wndShortcutsBar.GetEntry(index);
    m_wndCaptionBar.SetImageIndex(index);
    m_wndCaptionBar.SetText(entry ? entry->m_strName : CString(), CZynCaptionBar::ALIGN_RIGHT);
    m_wndShortcutsPane.EnsureVisible(index);
}

void CMainFrame::OnAutoHideScrollBars()
{
    // A reference into the shared system settings, so the toggle reaches them directly. The
    // workspace gets a copy for the constructor to read at the next start.
    BOOL& narrow = SystemInfo().m_bAutoHideScrollBars;
    narrow = !narrow;
    GetWorkspace()->WriteInt(u"AutoHideScrollBars", narrow);
    CZynVisualManager::RedrawAllWindows(TRUE);
}

void CMainFrame::OnUpdateAutoHideScrollBars(CCmdUI* cmdUI)
{
    cmdUI->Enable(!SystemInfo().IsHighContrastMode());
    // Set in high contrast too, so the greyed command still shows the setting.
    cmdUI->SetCheck(SystemInfo().m_bAutoHideScrollBars);
}
