/*
 * Builds two pages that show ribbon controls away from their usual place at the top of a main
 * frame. The first opens a frame whose constructor creates a docking pane, docks it on the left
 * and fills its category from a table of panels. The second opens a dialog that clears out the
 * controls of its template and puts a ribbon with three categories in their place. Both add all
 * their buttons before they force one layout of the ribbon.
 */
#include "bars/docking/ZynDockManager.h"
#include "core/ZynCommonTools.h"
#include "dialogs/ZynDialog.h"
#include "frames/ZynFrameWnd.h"
#include "gallery/FramePage.h"
#include "gallery/Gallery.h"
#include "gallery/Office.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonDialogBar.h"

// Panels of a ribbon in a docking pane: they stand below each other, and scroll where there is no room.
namespace
{

using namespace office;

class Frame : public CZynFrameWnd
{
public:
    explicit Frame(const CRect& place)
    {
        Create(nullptr, u"Ribbon Pane", WS_OVERLAPPEDWINDOW | WS_CLIPCHILDREN, place);
        m_bAutoMenuEnable = FALSE;
        GetDockManager()->EnableDocking(CBRS_ALIGN_ANY);
        m_pane.SetImages(SmallImages, LargeImages);
        const int size = CZynCommonTools::ScaleByDpi(200, this);
        m_pane.CreateWithSize(u"Tools", this, size, size, TRUE, 100, WS_CHILD | WS_VISIBLE | CBRS_LEFT);
        m_pane.EnableDocking(CBRS_ALIGN_ANY);
        GetDockManager()->DockControlBar(&m_pane);

        struct {
            LPCTSTR name;
            std::initializer_list<std::pair<Image, LPCTSTR>> commands;
        } const panels[] = {
            {u"Clipboard", {{Paste, u"Paste"}, {Cut, u"Cut"}, {Copy, u"Copy"}, {Brush, u"Format Painter"}}},
            {u"Insert", {{Table, u"Table"}, {Picture, u"Picture"}, {Chart, u"Chart"}}},
            {u"Links", {{Link, u"Hyperlink"}, {Find, u"Find"}}},
        };
        for (const auto& [name, commands] : panels) {
            CZynRibbonPanel* panel = m_pane.GetCategory()->AddPanel(name);
            // The command id is 1000 plus the image index. Paste alone passes an index for the
            // second image as well; the others pass -1 there.
            for (const auto& [image, text] : commands)
                panel->Add(new CZynRibbonButton(1000 + image, text, image, image == Paste ? int(Paste) : -1));
        }
        m_pane.GetRibbonBar().ForceRecalcLayout();
        ShowWindow(SW_SHOW);
    }

protected:
    // Command updates are answered here by enabling the item, with no search for a handler, so the
    // buttons look usable though the frame has no handlers for them. Other notifications take the
    // normal route.
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override
    {
        if (code != CN_UPDATE_COMMAND_UI)
            return CZynFrameWnd::OnCmdMsg(id, code, extra, info);
        static_cast<CCmdUI*>(extra)->Enable();
        return TRUE;
    }

private:
    CZynRibbonDialogBar m_pane;
};

gallery::Page page(u"RibbonPane", gallery::FramePage<Frame>(u"Ribbon"), 480, 360);

// A ribbon at the top of a dialog.
class Dialog : public CZynDialog
{
protected:
    BOOL OnInitDialog() override
    {
        SetThemedLook(TRUE, TRUE);
        CZynDialog::OnInitDialog();
        SetWindowText(u"Ribbon in a dialog");
        // Asks for the first child again on each pass, because a destroyed window can no longer
        // lead to its sibling. The loop ends once no child is left.
        for (CWnd* child = GetWindow(GW_CHILD); child; child = GetWindow(GW_CHILD))
            child->DestroyWindow();
        SetWindowPos(nullptr, 8, 34, CZynCommonTools::ScaleByDpi(440, this), CZynCommonTools::ScaleByDpi(200, this),
                     SWP_NOZORDER);
        m_ribbon.Create(this);
        for (LPCTSTR name : {u"Home", u"Insert", u"View"}) {
            CZynRibbonPanel* panel = m_ribbon.AddCategory(name, SmallImages, LargeImages)->AddPanel(u"Clipboard");
            panel->Add(new CZynRibbonButton(1, u"Paste", Paste, Paste));
            panel->Add(new CZynRibbonButton(2, u"Cut", Cut));
            panel->Add(new CZynRibbonButton(3, u"Copy", Copy));
        }
        m_ribbon.ForceRecalcLayout();
        return TRUE;
    }

private:
    CZynRibbonBar m_ribbon;
};

gallery::Page dialog(
    u"RibbonDialog",
    [](HWND window) {
        // Create returns while the dialog is still open, so the object has to live on the heap and
        // outlast this function.
        auto* dialog = new Dialog;
        CWnd* page = CWnd::FromHandle(window);
        dialog->Create(910, page);
        dialog->ShowWindow(SW_SHOW);
        gallery::ShowOver(*page, *dialog);
    },
    620, 340);

}
