// A list of books, with notes beside it. Window, columns, pane, notes and theme come back as they were left.
#include "Ids.h"
#include "app/ZynWinApp.h"
#include "bars/ZynDockingCBWrapper.h"
#include "bars/ZynStatusBar.h"
#include "bars/docking/ZynDockManager.h"
#include "controls/ZynEdit.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "frames/ZynFrameWnd.h"
#include "grid/ZynGridCtrl.h"
#include "grid/ZynGridView.h"

// Shows three books in a grid with a dockable pane of notes, and keeps grid state and notes
// between runs. main builds the app object and enters AfxWinMain; InitInstance sets the theme and
// loads the frame, whose OnCreate adds the bars and fills the grid. The app's LoadCustomState and
// SaveCustomState pass on to LoadState and SaveState here, which need the grid and the edit box to
// exist.
class CMainFrame : public CZynFrameWnd
{
public:
    void LoadState()
    {
        Grid().LoadState(u"", 0);
        // With nothing stored yet this gives an empty string, so the notes start blank.
        m_text.SetWindowText(AfxGetApp()->GetProfileString(u"Notes", u"Text"));
    }
    void SaveState()
    {
        Grid().SaveState(u"", 0);
        CString text;
        m_text.GetWindowText(text);
        if (!AfxGetApp()->WriteProfileString(u"Notes", u"Text", text))
            AfxMessageBox(u"These notes can't be stored:\n\n" + text); // the disk is full, or the home locked
    }

protected:
    afx_msg int OnCreate(LPCREATESTRUCT createStruct)
    {
        // Comes first because the base class creates the view that Grid() looks up further down.
        // Returning -1 stops the window from being created.
        if (CZynFrameWnd::OnCreate(createStruct) == -1)
            return -1;
        const UINT indicators[] = {ID_SEPARATOR, ID_INDICATOR_CAPS};
        m_status.Create(this);
        m_status.SetIndicators(indicators, 2);
        GetDockManager()->EnableDocking(CBRS_ALIGN_ANY);
        const int width = CZynCommonTools::ScaleByDpi(220, this);
        const CRect place(CPoint(width, width), CSize(width, width)); // also where the pane floats first
        m_notes.Create(u"Notes", this, place, TRUE, ID_NOTES, WS_CHILD | WS_VISIBLE | CBRS_RIGHT);
        // The pane must already exist, as it is the parent. The empty rectangle is just a start,
        // since the edit box is handed to the pane below.
        m_text.Create(WS_CHILD | WS_VISIBLE | ES_MULTILINE | ES_WANTRETURN, CRect(), &m_notes, 1);
        m_text.SetFont(CZynCommonTools::GetRegularFont(this));
        m_notes.SetWrappedWindow(&m_text);
        m_notes.EnableDocking(CBRS_ALIGN_ANY);
        GetDockManager()->DockControlBar(&m_notes);

        Grid().SetVisualManagerColorTheme(TRUE);
        // Counts up while columns are inserted and ends at 3, which then tells CreateRow how many
        // cells a row has.
        int column = 0;
        for (LPCTSTR caption : {u"Title", u"Author", u"Year"})
            Grid().InsertColumn(column++, caption, CZynCommonTools::ScaleByDpi(160, this));
        for (auto [title, author, year] :
             {std::tuple(u"Middlemarch", u"George Eliot", 1871), std::tuple(u"Walden", u"Henry David Thoreau", 1854),
              std::tuple(u"Emma", u"Jane Austen", 1815)}) {
            CZynGridRow* row = Grid().CreateRow(column);
            row->GetItem(0)->SetValue(COleVariant(title), FALSE);
            row->GetItem(1)->SetValue(COleVariant(author), FALSE);
            // As a LONG the year is stored as a number, not as text.
            row->GetItem(2)->SetValue(COleVariant(LONG(year)), FALSE);
            Grid().AddRow(row);
        }
        return 0;
    }
    DECLARE_MESSAGE_MAP()

private:
    // The cast is unchecked: it holds because InitInstance names CZynGridView as the view class,
    // and only once the base OnCreate has made that view.
    CZynGridCtrl& Grid() { return *static_cast<CZynGridView*>(GetDlgItem(AFX_IDW_PANE_FIRST))->GetGrid(); }

    CZynStatusBar m_status;
    CZynDockingCBWrapper m_notes;
    CZynEdit m_text;
};

BEGIN_MESSAGE_MAP(CMainFrame, CZynFrameWnd)
ON_WM_CREATE()
ON_COMMAND_EX(ID_NOTES, &CMainFrame::OnBarCheck)
ON_UPDATE_COMMAND_UI(ID_NOTES, &CMainFrame::OnUpdateControlBarMenu)
END_MESSAGE_MAP()

class CBooksApp : public CZynWinApp
{
public:
    BOOL InitInstance() override
    {
        SetThemeCommand(ID_LIGHT, 43);
        SetThemeCommand(ID_DARK, 44);
        // Starts with the theme that ID_LIGHT is tied to above.
        SetVisualTheme(43);
        m_bAutoMenuBar = TRUE;
        SystemInfo().m_bThemedDialogs = SystemInfo().m_bControlsVisualManagerStyle = TRUE;
        if (!CZynWinApp::InitInstance())
            return FALSE;
        // Must come before the first profile call, because it decides where the notes are read and
        // written.
        SetRegistryKey(u"Sample");

        // Set before Frame() is used, which casts this very pointer.
        m_pMainWnd = new CMainFrame;
        CCreateContext context;
        context.m_pNewViewClass = RUNTIME_CLASS(CZynGridView);
        if (!Frame().LoadFrame(IDR_MAINFRAME, WS_OVERLAPPEDWINDOW, nullptr, &context))
            return FALSE;
        // Gives the view its first update and, with TRUE, makes the frame visible.
        Frame().InitialUpdateFrame(nullptr, TRUE);
        return TRUE;
    }
    void LoadCustomState() override { Frame().LoadState(); }
    void SaveCustomState() override { Frame().SaveState(); }

private:
    CMainFrame& Frame() { return *static_cast<CMainFrame*>(m_pMainWnd); }
};

int main(int argc, char** argv)
{
    // Has to exist before AfxWinMain, which finds the application object through the framework
    // rather than as an argument.
    CBooksApp app;
    return AfxWinMain(argc, argv);
}
