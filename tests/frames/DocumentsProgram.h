/*
 * Sets up an MDI program whose documents, views and frames are small test classes, with hooks to
 * steer and watch them. Its main frame opens a document by name: it reports it as gone, leaves an
 * existing file to the base class or writes a new letter. Helpers restart the program, save and
 * load its open documents, dock a pane and drag tabs. Others turn windows and tab groups into
 * short strings, so that tests can compare a whole layout at once.
 */
#pragma once
// A program with letters in a frame for many documents.

#include "app/ZynWinApp.h"
#include "bars/ZynDockingControlBar.h"
#include "bars/docking/ZynDockManager.h"
#include "core/ZynRegistry.h"
#include "frames/ZynMDIChildWnd.h"
#include "frames/ZynMDIFrameWnd.h"
#include "frames/ZynMainClientAreaWnd.h"
#include "support/Program.h"

class LetterDocument : public CDocument
{
    DECLARE_DYNCREATE(LetterDocument)

public:
    // Answers in place of the question whether to save, which MFC asks before it closes a
    // document. FALSE keeps the document open. A new title is set first, as when the user saves
    // under another name, so m_whenAsked already sees it.
    BOOL SaveModified() override
    {
        if (!m_strSaveAs.IsEmpty())
            SetTitle(m_strSaveAs);
        m_pAskedOver = CWnd::GetSafeOwner();
        if (m_whenAsked)
            m_whenAsked();
        return m_bMayClose;
    }
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override
    {
        if (id != TitleCommand)
            return CDocument::OnCmdMsg(id, code, extra, info);
        // MFC sends the same id to ask for the state of a command and to run it, and only running
        // counts. The extra pointer is a CCmdUI only when the state is asked for.
        m_nTitled += code == CN_COMMAND;
        if (code == CN_UPDATE_COMMAND_UI)
            static_cast<CCmdUI*>(extra)->Enable();
        return TRUE;
    }
    static constexpr UINT TitleCommand = 1002;
    int m_nTitled = 0;
    BOOL m_bMayClose = TRUE;
    CString m_strSaveAs;
    CWnd* m_pAskedOver = nullptr;
    std::function<void()> m_whenAsked; // what the program does while the question is open
};

class LetterView : public CView
{
    DECLARE_DYNCREATE(LetterView)

public:
    void OnDraw(CDC*) override {}
    // Without DoPreparePrinting there would be no printer device context to print with.
    BOOL OnPreparePrinting(CPrintInfo* info) override { return DoPreparePrinting(info); }
};

// What is kept of a letter beside its name.
class LetterNote : public CObject
{
    DECLARE_SERIAL(LetterNote)

public:
    // Writing and reading must keep the same order, should more fields be added.
    void Serialize(CArchive& ar) override { ar.IsStoring() ? ar << m_strTo : ar >> m_strTo; }
    CString m_strTo;
};

class LetterFrame : public CZynMDIChildWnd
{
    DECLARE_DYNCREATE(LetterFrame)

public:
    // Makes a new note at each call and hands it out through extra without keeping it. The note
    // holds the same text as the returned name, which CreateNewWindow checks. Both are empty
    // without an active document.
    CString GetDocumentName(CObject** extra) override
    {
        auto* note = new LetterNote;
        *extra = note;
        return note->m_strTo = GetActiveDocument() ? GetActiveDocument()->GetTitle() : u"";
    }
};

struct DocumentsProgram : Program {
    class MainFrame : public CZynMDIFrameWnd
    {
    public:
        explicit MainFrame(DocumentsProgram& program) : m_program(program)
        {
            // Tells the base class which kind of object accompanies a document's name.
            m_pDocumentExtraClass = RUNTIME_CLASS(LetterNote);
        }
        CMDIChildWnd* CreateNewWindow(LPCTSTR name, CObject* note) override
        {
            // The cast to a reference throws if the note is of another class, so a wrong type
            // can't pass unnoticed.
            EXPECT_EQ(dynamic_cast<LetterNote&>(*note).m_strTo, name);
            // Comes before the look for a file, so a name can be gone even if such a file exists.
            if (name == m_strGone)
                return nullptr;
            if (::GetFileAttributesW(name) != INVALID_FILE_ATTRIBUTES)
                return CZynMDIFrameWnd::CreateNewWindow(name, note);
            return m_program.Write(name);
        }
        CMDIChildWnd* OpenDocumentWindow(LPCTSTR name, CObject* note) override
        {
            m_pAskedFor = note;
            return CZynMDIFrameWnd::OpenDocumentWindow(name, note);
        }
        BOOL OnCommand(WPARAM wParam, LPARAM lParam) override
        {
            // Commands from menus and accelerators have no control handle in lParam, unlike
            // notifications from controls. The name is taken before the command runs, since the
            // command may activate or close a document.
            if (!lParam)
                m_strCommanded = Name(MDIGetActive());
            return CZynMDIFrameWnd::OnCommand(wParam, lParam);
        }
        std::string m_strCommanded; // the document that was active at the last command
        CObject* m_pAskedFor = nullptr;
        CString m_strGone; // a letter that isn't found any more

    private:
        DocumentsProgram& m_program;
    };

    DocumentsProgram()
        : letters(new CMultiDocTemplate(1, RUNTIME_CLASS(LetterDocument), RUNTIME_CLASS(LetterFrame),
                                        RUNTIME_CLASS(LetterView)))
    {
        app.SetRegistryKey(u"Letters");
        app.AddDocTemplate(letters);
        Start();
    }

    void Start()
    {
        frame = new MainFrame(*this);
        app.m_pMainWnd = frame;
        frame->Create(nullptr, u"Letters", WS_OVERLAPPEDWINDOW | FWS_ADDTOTITLE, CRect(100, 100, 900, 700));
        frame->ShowWindow(SW_SHOW);
        test::Settle();
    }

    // Ends the main frame and starts a new one with the same app, template and registry. Each open
    // document has to agree to close, or the old frame stays.
    void Restart()
    {
        frame->SendMessage(WM_CLOSE);
        test::Settle();
        MSG message;
        // A WM_QUIT left in the queue would end the next message loop of the new frame.
        while (PeekMessageW(&message, nullptr, 0, 0, PM_REMOVE)) { // with the WM_QUIT of the main window
        }
        Start();
    }

    // The open documents, as the next run finds them.
    void SaveAndLoad()
    {
        // A failed ASSERT leaves only this function, and the calling test goes on.
        ASSERT_TRUE(frame->SaveMDIState());
        ASSERT_TRUE(frame->LoadMDIState());
        test::Settle();
    }

    // The frame and the pane both have to allow docking before the pane is docked. The side is
    // part of the pane's style.
    void DockNotes(CZynDockingControlBar& pane, DWORD side = CBRS_LEFT)
    {
        frame->GetDockManager()->EnableDocking(CBRS_ALIGN_ANY);
        pane.Create(u"Notes", frame, CRect(0, 0, 150, 200), TRUE, 700, WS_CHILD | WS_VISIBLE | side);
        pane.EnableDocking(CBRS_ALIGN_ANY);
        frame->GetDockManager()->DockControlBar(&pane);
    }
    LetterFrame* Write(LPCTSTR to)
    {
        // Null makes a new document without a file.
        CDocument* letter = letters->OpenDocumentFile(nullptr);
        letter->SetTitle(to);
        letter->UpdateFrameCounts();
        test::Settle();
        POSITION first = letter->GetFirstViewPosition();
        return static_cast<LetterFrame*>(letter->GetNextView(first)->GetParentFrame());
    }

    CZynMainClientAreaWnd& Client() { return frame->GetClientArea(); }
    static std::string Name(CWnd* window)
    {
        CString text;
        if (AfxGetSafeHwnd(window))
            window->GetWindowText(text);
        // Cuts each UTF-16 unit down to a char, so names in tests should be plain ASCII. Without a
        // window the result is empty.
        return std::string(text.GetString(), text.GetString() + text.GetLength());
    }
    std::string Active() { return Name(frame->MDIGetActive()); }
    static std::string Labels(const CZynTabWnd& tabs)
    {
        std::string labels;
        for (int i = 0; i < tabs.GetRealTabsNum(); i++)
            labels += (i ? " " : "") + Name(tabs.GetTabWndRaw(i));
        return labels;
    }
    // All groups, parted by "|".
    std::string Groups() { return Groups(*frame); }
    // Two groups, one with the tabs A and B and one with C, give "A B|C".
    static std::string Groups(CZynMDIFrameWnd& frame)
    {
        std::string all;
        for (CZynTabWnd* group : frame.GetClientArea().GetGroups())
            all += (all.empty() ? "" : "|") + Labels(*group);
        return all;
    }
    static CPoint TabCenter(CZynTabWnd& tabs, CWnd* child)
    {
        CRect rect;
        tabs.GetTabRect(tabs.GetTabFromHwnd(child->m_hWnd), rect);
        return rect.CenterPoint();
    }
    // To a point in the client area.
    void DragTab(LetterFrame* child, CPoint to)
    {
        CZynTabWnd& tabs = *child->GetTabGroup();
        // The tab window gets the mouse messages, so the target has to be in its coordinates, as
        // the tab's center already is.
        Client().MapWindowPoints(&tabs, &to, 1);
        test::Drag(tabs.m_hWnd, TabCenter(tabs, child), to);
    }

    CMultiDocTemplate* letters;
    MainFrame* frame = nullptr;
};
