// A panel of the ribbon as it gives up room, and its buttons in every state.

#include <memory>

#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynSelectors.h"
#include "gallery/Gallery.h"
#include "ribbon/ZynRibbonPanel.h"
#include "ribbon/ZynRibbonSeparator.h"
#include "theme/ZynVisualManager.h"
#include "theme/ZynVisualManagerXP.h"

namespace
{

// A large button gets the same icon for both of its image arguments. With large set to FALSE the
// other constructor is used, which takes a single icon before the text.
CZynRibbonButton* MakeButton(UINT id, LPCTSTR text, LPCTSTR icon, BOOL large = TRUE)
{
    // With a null instance this gives a shared system icon, which must not be destroyed, so the
    // handle needs no cleanup.
    HICON image = LoadIconW(nullptr, icon);
    return large ? new CZynRibbonButton(id, text, image, FALSE, image) : new CZynRibbonButton(id, image, text);
}

std::unique_ptr<CZynRibbonPanel> MakeClipboard()
{
    auto panel = std::make_unique<CZynRibbonPanel>(u"Clipboard", LoadIconW(nullptr, IDI_INFORMATION), FALSE);
    CZynRibbonButton* paste = MakeButton(100, u"Paste", IDI_APPLICATION);
    paste->AddSubItem(new CZynRibbonButton(101, u"Paste Special"));
    panel->Add(paste);
    CZynRibbonButton* find = MakeButton(110, u"Find and Replace", IDI_QUESTION);
    find->AddSubItem(new CZynRibbonButton(111, u"Find"));
    // Paste keeps its default command next to its menu, while this button gives it up, so both
    // kinds of drop-down button stand in the panel.
    find->SetDefaultCommand(FALSE);
    panel->Add(find);
    panel->Add(MakeButton(120, u"Check", IDI_WARNING));
    panel->AddSeparator();
    panel->Add(MakeButton(130, u"Cut", IDI_ERROR, FALSE));
    panel->Add(MakeButton(140, u"Copy", IDI_INFORMATION, FALSE));
    panel->Add(MakeButton(150, u"Format Painter", IDI_QUESTION, FALSE));
    panel->EnableLaunchButton(160);
    return panel;
}

// Works on a panel that is already laid out. The background and caption are drawn before the
// elements, as they would cover them otherwise.
void Paint(CDC& dc, CZynRibbonPanel& panel)
{
    panel.OnAfterChangeRect(&dc);
    Theme().DrawRibbonPanel(&dc, &panel, panel.GetRect(), panel.GetCaptionRect());
    panel.DoPaint(&dc);
}

void DrawPanels(HDC handle, const RECT& client)
{
    CDC& dc = *CDC::FromHandle(handle);
    CZynFontSelector font(dc);
    CZynVisualManager::GetInstance(); // makes the colours
    dc.FillRect(&client, &SystemInfo().m_brBarFace);
    dc.SetBkMode(TRANSPARENT);
    const int gap = CZynCommonTools::ScaleByDpi(8, nullptr);

    const auto panel = MakeClipboard();
    // The caption is not part of GetHeight, so it is added. The sum serves as the height of every
    // row below.
    const int height = panel->GetHeight(&dc) + panel->GetCaptionSize(&dc).cy;
    panel->RecalcWidths(&dc, height);
    CPoint place(gap, gap);
    // RecalcWidths has filled m_arWidths with the widths the panel can take. The same panel is
    // laid out and painted once for each, so every pass overwrites the layout of the pass before.
    for (int i = 0; i < panel->m_arWidths.GetSize(); i++) {
        const int width = panel->m_arWidths[i] + 2 * panel->m_nHorzMargin;
        if (place.x + width > client.right) {
            place.x = gap;
            place.y += height + gap;
        }
        // The last width is for the collapsed panel. Nothing has to undo the collapse, as the
        // panel isn't used after this pass.
        if (i == panel->m_arWidths.GetSize() - 1)
            panel->ForceCollapse();
        panel->LayOutElements(&dc, CRect(place, CSize(width, height)));
        Paint(dc, *panel);
        place.x = panel->GetRect().right + gap;
    }

    const LPCTSTR states[]{u"Normal", u"Hot", u"Pressed", u"Checked", u"Disabled", u"Menu hot"};
    place = CPoint(gap, place.y + height + gap);
    for (int state = 0; state < int(std::size(states)); state++) {
        const auto one = std::make_unique<CZynRibbonPanel>(states[state]);
        // Buttons 0 and 1 are large, 2 and 3 small, and the odd one of each pair has a menu. So i
        // = 3 gives a small button with a menu.
        for (int i = 0; i < 4; i++) {
            CZynRibbonButton* button =
                MakeButton(UINT(200 + i), i < 2 ? u"Two words" : u"Small", IDI_APPLICATION, i < 2);
            if (i % 2)
                button->AddSubItem(new CZynRibbonButton(300, u"Item"));
            // The flags are set by hand in place of mouse input. State 2, Pressed, sets
            // highlighted, command hot and pressed together; state 5, Menu hot, sets highlighted
            // and menu hot, but leaves the command cold.
            button->m_bHighlighted = state == 1 || state == 2 || state == 5;
            button->m_bCommandHot = state == 1 || state == 2;
            button->m_bMenuHot = state == 5;
            button->m_bPressed = state == 2;
            button->m_bChecked = state == 3;
            button->m_bDisabled = state == 4;
            one->Add(button);
        }
        // The 400 is only room to lay out in. The width in use is read back from the panel
        // afterwards, and if it runs past the client area, the panel is laid out again at the
        // start of a new row.
        one->LayOutElements(&dc, CRect(place, CSize(400, height)));
        if (place.x + one->GetRect().Width() > client.right) {
            place = CPoint(gap, place.y + height + gap);
            one->LayOutElements(&dc, CRect(place, CSize(400, height)));
        }
        Paint(dc, *one);
        place.x = one->GetRect().right + gap;
    }
}

// The theme is chosen once, so that another can be given on the command line.
void Open(HWND window, CRuntimeClass* theme)
{
    // Has to come before the drawing, since DrawPanels asks for the instance of the manager and
    // takes its colours from it.
    CZynVisualManager::SetManagerClass(theme);
    gallery::Drawing(DrawPanels)(window);
}

gallery::Page base(
    u"RibbonPanels", [](HWND window) { Open(window, RUNTIME_CLASS(CZynVisualManager)); }, 900, 520);
gallery::Page xp(
    u"RibbonPanelsXP", [](HWND window) { Open(window, RUNTIME_CLASS(CZynVisualManagerXP)); }, 900, 520);

}
