/*
 * Tests documents from saving to closing, with real files in a folder of their own and a small
 * document type whose only content is a text. The fixture adds a single-document template and
 * opens a new file, which creates the main window, its view and the document that most tests work
 * on. Message boxes and questions block their caller, so the answer is queued with test::Later
 * before the call that raises them. Two tests near the end add a template for many documents
 * beside the first one.
 */
#include <filesystem>

#include "platform/mfc/DocumentMessages.h"
#include "platform/mfc/State.h"
#include "support/Program.h"

namespace
{

// Holds one string and can be made to fail on demand, when loading by its content and when saving
// by `isBroken`.
class Sheet : public CDocument
{
    DECLARE_DYNCREATE(Sheet)
public:
    void Serialize(CArchive& archive) override
    {
        if (archive.IsLoading()) {
            archive >> text;
            // Asks for more than a vector can hold, which throws a standard exception and not one
            // of MFC's. Opening has to cope with both kinds.
            if (text == u"many")
                std::vector<int>().resize(size_t(-1));
            return;
        }
        archive << text;
        if (isBroken) {
            // The flag is cleared before the failure, so the framework must set it again or the
            // changes would count as saved.
            SetModifiedFlag(FALSE); // as the text editor does, for which the file is written
            AfxThrowFileException(CFileException::diskFull);
        }
    }
    // The framework calls this for a new file and before loading, as the same document object is
    // used again.
    void DeleteContents() override { text.Empty(); }

    CString text;
    bool isBroken = false;
};
IMPLEMENT_DYNCREATE(Sheet, CDocument)

class SheetView : public CView
{
    DECLARE_DYNCREATE(SheetView)
public:
    void OnDraw(CDC*) override {}
    void OnUpdate(CView*, LPARAM, CObject*) override { shown = static_cast<Sheet*>(GetDocument())->text; }
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        // Notes which views are asked to store what is being written, in the order they are asked.
        if (message == WM_STOREWRITTEN)
            stored.push_back(this);
        return CView::WindowProc(message, wParam, lParam);
    }

    // Static, because the framework creates the views itself from their runtime class.
    inline static CString shown;
    inline static std::vector<CView*> stored;
};
IMPLEMENT_DYNCREATE(SheetView, CView)

}

class DocumentTest : public Program
{
public:
    DocumentTest()
    {
        // The process number keeps test programs that run at the same time apart.
        folder = std::filesystem::temp_directory_path() / ("documents" + std::to_string(getpid()));
        std::filesystem::create_directories(folder);
        // Makes the profile functions use the settings under this key, where the list of recent
        // files is kept.
        app.SetRegistryKey(u"Tests");
        app.AddDocTemplate(
            new CSingleDocTemplate(202, RUNTIME_CLASS(Sheet), RUNTIME_CLASS(CFrameWnd), RUNTIME_CLASS(SheetView)));
        app.OnFileNew();
        auto* frame = static_cast<CFrameWnd*>(app.m_pMainWnd);
        sheet = static_cast<Sheet*>(frame->GetActiveDocument());
    }
    ~DocumentTest() override { std::filesystem::remove_all(folder); }

    CString Path(const char* name) const { return CString(platform::paths::FromNative((folder / name).native())); }
    CString Title() const
    {
        CString title;
        app.m_pMainWnd->GetWindowText(title);
        return title;
    }

    std::filesystem::path folder;
    // Belongs to the framework. It stays the same object through new and opened files and is gone
    // once the main window has closed.
    Sheet* sheet;
};

TEST_F(DocumentTest, SavesAndOpensAgain)
{
    EXPECT_EQ(Title(), u"Sheet - Panel");
    sheet->text = u"Größe";
    sheet->SetModifiedFlag();
    ASSERT_TRUE(sheet->DoSave(Path("a.sheet")));
    EXPECT_FALSE(sheet->IsModified());
    EXPECT_EQ(Title(), u"a.sheet - Panel");

    // Empties the document, so the text checked below can only come from the file.
    app.OnFileNew();
    EXPECT_TRUE(sheet->text.IsEmpty());
    EXPECT_EQ(app.OpenDocumentFile(Path("a.sheet")), sheet);
    EXPECT_EQ(sheet->text, u"Größe");
    EXPECT_EQ(sheet->GetPathName(), Path("a.sheet"));
}

TEST_F(DocumentTest, AFailingSaveLeavesTheOldFile)
{
    sheet->text = u"old";
    ASSERT_TRUE(sheet->DoSave(Path("a.sheet")));
    // The whole content is kept, to show that not even a part of the new text got into the file.
    auto before = platform::ReadWholeFile(Path("a.sheet"));

    sheet->text = u"new and longer";
    sheet->SetModifiedFlag();
    sheet->isBroken = true;
    test::Later([] { test::Key(VK_RETURN); }); // what went wrong
    EXPECT_FALSE(sheet->DoFileSave());
    EXPECT_TRUE(sheet->IsModified());
    EXPECT_EQ(platform::ReadWholeFile(Path("a.sheet")), before);
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder), {}), 1) << "nothing is left beside it";
}

TEST_F(DocumentTest, ABrokenFileLeavesAnEmptyDocument)
{
    // The first ends before its string does. The second is a whole string of length 4 whose text
    // makes Serialize throw.
    for (const std::string_view content : {std::string_view("\xFF\xFE\xFF\x20x", 5), std::string_view("\x04many", 5)}) {
        sheet->text = u"old";
        ASSERT_TRUE(sheet->DoSave(Path("good.sheet")));
        // Brings the old text into `shown`, so that finding it empty later proves that the views
        // were updated after the failure.
        sheet->UpdateAllViews(nullptr);
        platform::ReplaceFile(Path("broken.sheet"), content);
        test::Later([] { test::Key(VK_RETURN); });
        EXPECT_EQ(app.OpenDocumentFile(Path("broken.sheet")), nullptr);
        EXPECT_TRUE(sheet->text.IsEmpty());
        EXPECT_TRUE(SheetView::shown.IsEmpty());
        EXPECT_TRUE(sheet->GetPathName().IsEmpty()) << "else the next save would empty the good one";
        EXPECT_FALSE(sheet->IsModified());
    }

    // A file that isn't there changes nothing.
    sheet->text = u"kept";
    // Closes the message about the missing file. Nothing has been emptied at that point, so the
    // text remains.
    test::Later([] { test::Key(VK_RETURN); });
    EXPECT_EQ(app.OpenDocumentFile(Path("missing.sheet")), nullptr);
    EXPECT_EQ(sheet->text, u"kept");
}

TEST_F(DocumentTest, ClosingAsksForUnsavedChanges)
{
    // Kept as a handle, since the window object may be gone after closing.
    HWND window = app.m_pMainWnd->m_hWnd;
    sheet->DoSave(Path("a.sheet"));
    sheet->text = u"changed";
    sheet->SetModifiedFlag();
    auto close = [=](int answer) {
        // Answers the question by posting the button's command to whatever window is active, while
        // the WM_CLOSE below is still being handled.
        test::Later([=] { PostMessageW(GetActiveWindow(), WM_COMMAND, WPARAM(answer), 0); });
        SendMessageW(window, WM_CLOSE, 0, 0);
    };
    close(IDCANCEL);
    ASSERT_TRUE(IsWindow(window));
    EXPECT_TRUE(sheet->IsModified());
    close(IDYES);
    EXPECT_FALSE(IsWindow(window));
    // The text is stored with 4 bytes ahead of it and 2 for each character: 4 + 2 * 7 = 18 for
    // "changed".
    EXPECT_EQ(platform::ReadWholeFile(Path("a.sheet")).size(), 4 + 2 * 7u);
}

TEST_F(DocumentTest, WhatIsBeingWrittenIsStoredBeforeTheFileIsSavedOrItsWindowCloses)
{
    CDocTemplate* sheets = sheet->GetDocTemplate();
    // A second window on the same document, so that it has two views.
    CFrameWnd* second = sheets->CreateNewFrame(sheet, nullptr);
    sheets->InitialUpdateFrame(second, sheet);
    ASSERT_TRUE(sheet->DoSave(Path("a.sheet")));
    SheetView::stored.clear();
    second->SendMessage(WM_COMMAND, ID_FILE_SAVE);
    // Saving concerns the whole document, so both views are asked.
    EXPECT_EQ(SheetView::stored.size(), 2u);
    // Taken before the window closes, as its view can't be found through it afterwards.
    const std::vector<CView*> views{second->GetActiveView()};
    SheetView::stored.clear();
    second->SendMessage(WM_CLOSE);
    // The document stays open in the other window, so only the view that goes away has to store.
    EXPECT_EQ(SheetView::stored, views);
}

TEST_F(DocumentTest, RecentFilesAreKeptAndShown)
{
    CRecentFileList list(0, u"Recent File List", u"File%d", 3, 24);
    // A path that is added again moves to the front, so "/a/two" takes one place, and "/a/one" is
    // the one pushed out of the three.
    for (const char16_t* path : {u"/a/one", u"/a/two", u"/long/way/down/to/a & b", u"/a/two", u"/a/four"})
        list.Add(path);
    list.WriteList();
    CRecentFileList again(0, u"Recent File List", u"File%d", 3, 20);
    again.ReadList();
    EXPECT_EQ(again[0], u"/a/four");
    EXPECT_EQ(again[1], u"/a/two");
    EXPECT_EQ(again[2], u"/long/way/down/to/a & b");

    CString name;
    // Files in the given folder are shown by name alone; 3 is the length of "/a/".
    EXPECT_TRUE(again.GetDisplayName(name, 0, u"/a/", 3));
    EXPECT_EQ(name, u"four");
    EXPECT_TRUE(again.GetDisplayName(name, 2, u"/a/", 3));
    // Folders are left out from the front until at most 20 characters remain. This has 18, and
    // with "/way" it would have 22.
    EXPECT_EQ(name, u"/.../down/to/a & b");

    CMenu menu;
    menu.CreatePopupMenu();
    menu.AppendMenu(MF_STRING, ID_FILE_MRU_FILE1, u"Recent File");
    menu.AppendMenu(MF_STRING, ID_APP_EXIT, u"Exit");
    CCmdUI state;
    state.m_pMenu = &menu;
    state.m_nID = ID_FILE_MRU_FILE1;
    state.m_nIndexMax = 2;
    again.UpdateMenu(&state);
    // A second update with a fresh state must replace the entries and not add to them: three files
    // and Exit make 4.
    again.UpdateMenu(&(state = CCmdUI(), state.m_pMenu = &menu, state.m_nID = ID_FILE_MRU_FILE1, state));
    EXPECT_EQ(menu.GetMenuItemCount(), 4u);
    CString text;
    menu.GetMenuString(2, text, MF_BYPOSITION);
    // The number is the shortcut, and the '&' of the name is doubled so that it shows as a
    // character.
    EXPECT_EQ(text, u"&3 /.../down/to/a && b");
}

TEST_F(DocumentTest, OnlyFilesThatAreGoneLeaveTheRecentOnes)
{
    CRecentFileList recent(0, u"Recent File List", u"File%d", 3);
    // The list is local and only lent to the program, so it has to be taken back before the test
    // ends.
    app.m_pRecentFileList = &recent;
    ASSERT_TRUE(sheet->DoSave(Path("a.sheet")));
    const auto open = [&](int answer) {
        test::Later([=] { PostMessageW(GetActiveWindow(), WM_COMMAND, WPARAM(answer), 0); });
        app.OnCmdMsg(ID_FILE_MRU_FILE1, CN_COMMAND, nullptr, nullptr);
    };
    sheet->SetModifiedFlag();
    // Cancelling also makes opening fail, but the file exists and must keep its place.
    open(IDCANCEL); // the question whether to save what is open
    EXPECT_EQ(recent[0], Path("a.sheet"));
    sheet->SetModifiedFlag(FALSE);
    // Goes to the front, so the command for the first recent file now tries to open it.
    recent.Add(Path("missing.sheet"));
    open(IDOK); // that it isn't there
    EXPECT_EQ(recent[0], Path("a.sheet"));
    app.m_pRecentFileList = nullptr;
}

TEST_F(DocumentTest, TheMainWindowAsksForTheDocumentsOfTheOthersAsItCloses)
{
    auto* many = new CMultiDocTemplate(202, RUNTIME_CLASS(Sheet), RUNTIME_CLASS(CFrameWnd), RUNTIME_CLASS(SheetView));
    app.AddDocTemplate(many);
    CDocument *first = many->OpenDocumentFile(nullptr), *second = many->OpenDocumentFile(nullptr);
    POSITION view = first->GetFirstViewPosition();
    CWnd* frame = first->GetNextView(view)->GetParentFrame();
    // Makes the first document's window the main one, so that closing it means closing the
    // program, which concerns the second document too.
    CWnd* before = std::exchange(app.m_pMainWnd, frame);
    second->SetModifiedFlag();
    // Cancels the question about the second document, and with it the closing.
    test::Later([] { test::Key(VK_ESCAPE); }); // not yet
    const HWND window = frame->m_hWnd;
    frame->SendMessage(WM_CLOSE);
    ASSERT_TRUE(::IsWindow(window));
    EXPECT_TRUE(second->IsModified());
    // The fixture's own window becomes the main one again.
    app.m_pMainWnd = before;
}

TEST_F(DocumentTest, ManyDocumentsOpenBesideEachOther)
{
    auto* many = new CMultiDocTemplate(202, RUNTIME_CLASS(Sheet), RUNTIME_CLASS(CFrameWnd), RUNTIME_CLASS(SheetView));
    app.AddDocTemplate(many);
    const auto count = [&] {
        int documents = 0;
        for (POSITION position = many->GetFirstDocPosition(); position; documents++)
            many->GetNextDoc(position);
        return documents;
    };
    CDocument* first = many->OpenDocumentFile(nullptr);
    CDocument* second = many->OpenDocumentFile(nullptr);
    ASSERT_TRUE(first && second && first != second);
    EXPECT_EQ(first->GetTitle(), u"Sheet1");
    EXPECT_EQ(second->GetTitle(), u"Sheet2");
    EXPECT_EQ(count(), 2);

    // A kind of window that no new document gets is a template that isn't added.
    CMultiDocTemplate other(202, RUNTIME_CLASS(Sheet), RUNTIME_CLASS(CFrameWnd), RUNTIME_CLASS(SheetView));
    // Opens another window on a document of the first template, through a template the program
    // doesn't list.
    CFrameWnd* window = other.CreateNewFrame(first, nullptr);
    CString name;
    EXPECT_TRUE(other.GetDocString(name, CDocTemplate::docName));
    EXPECT_EQ(name, u"Sheet"); // menu and keys come with it
    window->DestroyWindow();

    ASSERT_TRUE(first->DoSave(Path("a.sheet")));
    test::Later([] { test::Key(VK_RETURN); }); // the message that it is open already
    EXPECT_FALSE(second->DoSave(Path("a.sheet"))) << "each would take the other's changes";
    // The refused path must not stick, or a plain save later would write over the first document's
    // file.
    EXPECT_TRUE(second->GetPathName().IsEmpty());
    EXPECT_TRUE(first->DoSave(Path("a.sheet"))) << "it is its own";

    test::Later([] { test::Key(VK_RETURN); }); // the message that it isn't there
    EXPECT_EQ(many->OpenDocumentFile(Path("missing.sheet")), nullptr);
    // The document that was created for the missing file has been removed again.
    EXPECT_EQ(count(), 2);
    first->OnCloseDocument();
    EXPECT_EQ(count(), 1);
    // Closing one of these documents doesn't touch the main window, which belongs to the
    // single-document template.
    EXPECT_TRUE(app.m_pMainWnd->IsWindowVisible());
}
