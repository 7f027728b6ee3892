/*
 * Switches theme number 12 between the plain Scenic manager and one that takes its colours and
 * pictures from a style resource. UseStyle finds the resource, stores its module in styleModule
 * and then makes this class current; DropStyle goes the other way. Each new instance reads
 * styleModule in SetupColors, so it must be set before an instance is built. The drawing overrides
 * choose between the inherited 2010 drawing and the simpler 2003 one.
 */
#include "theme/ZynVisualManagerScenicStyle.h"

#include "bars/ZynBaseControlBar.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "core/ZynValueScope.h"
#include "theme/DrawTools.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManagerScenic.h"

using namespace theme;
using namespace skin;
using Plain = CZynVisualManager2003; // for what Scenic styles have no pictures

IMPLEMENT_DYNCREATE(CZynVisualManagerScenicStyle, CZynVisualManager2010)

namespace
{

constexpr int Number = 12;
constexpr LPCWSTR StyleType = u"STYLE_XML";

// Where the style was found. UseStyle and DropStyle write it and SetupColors reads it; null means
// that no style is in use.
HINSTANCE styleModule = nullptr;

// Registers the class under the number, but changes the current manager only if that is exactly
// the class being replaced. A program that shows another theme keeps it.
void Enter(CRuntimeClass* themeClass, const CRuntimeClass* before)
{
    // A temporary object: its constructor does the work, and nothing is kept.
    ThemeRegistry(Number, themeClass);
    if (CZynVisualManager::GetManagerClass() == before)
        CZynVisualManager::SetManagerClass(themeClass);
}

}

CZynVisualManagerScenicStyle::CZynVisualManagerScenicStyle(BOOL temporary) : CZynVisualManager2010(temporary)
{
    CZynVisualManagerScenicStyle::SetupColors();
}

BOOL CZynVisualManagerScenicStyle::UseStyle(HINSTANCE module)
{
    const CString name = GetStyleResourceID();
    if (!module)
        module = AfxFindResourceHandle(name, StyleType);
    // Needed even after the search above, because AfxFindResourceHandle returns the default
    // resource module when no module has the resource.
    if (!::FindResourceW(module, name, StyleType))
        return FALSE;
    // Set before Enter, since a manager created from then on reads it in SetupColors.
    styleModule = module;
    Enter(RUNTIME_CLASS(CZynVisualManagerScenicStyle), RUNTIME_CLASS(CZynVisualManagerScenic));
    return TRUE;
}

void CZynVisualManagerScenicStyle::DropStyle()
{
    // The class is switched first and the module forgotten afterwards, the reverse of UseStyle.
    Enter(RUNTIME_CLASS(CZynVisualManagerScenic), RUNTIME_CLASS(CZynVisualManagerScenicStyle));
    styleModule = nullptr;
}

void CZynVisualManagerScenicStyle::SetupColors()
{
    constexpr int Flat = 30;
    // A named object, so it lives until the function ends and is still there while SetupStyle
    // runs.
    const CZynValueScope module(m_hStyleModule, styleModule);
    SetupStyle(GetStyleResourceID(), Flat);
}

// --- The ribbon's caption

void CZynVisualManagerScenicStyle::DrawRibbonCaption(CDC* dc, CZynRibbonBar* bar, CRect rect)
{
    Plain::DrawRibbonCaption(dc, bar, rect);
}

void CZynVisualManagerScenicStyle::DrawRibbonCaptionButton(CDC* dc, CZynRibbonCaptionButton* button)
{
    Plain::DrawRibbonCaptionButton(dc, button);
}

COLORREF CZynVisualManagerScenicStyle::GetRibbonCaptionTextColor(CZynRibbonBar* bar, BOOL active)
{
    return Plain::GetRibbonCaptionTextColor(bar, active);
}

// --- Bars and tabs

void CZynVisualManagerScenicStyle::DrawDropTriangle(CDC* dc, CRect rect, BOOL disabled, BOOL horizontal)
{
    // The picture comes in one direction only; `horizontal` counts just for the drawn triangle.
    if (CZynSkin& triangle = Skin(ButtonDefaultImage); IsSkinned() && triangle.HasImage())
        triangle.DrawCentered(dc, rect, disabled != FALSE);
    else
        CZynVisualManager2010::DrawDropTriangle(dc, rect, disabled, horizontal);
}

void CZynVisualManagerScenicStyle::DrawBarBackground(CDC* dc, CZynBaseControlBar* bar, CRect client, CRect clip,
                                                     BOOL nonClient)
{
    // Bars in dialog colours have to match the dialog around them, so they don't get the style's
    // background.
    if (!IsSkinned() || bar->UsesDialogColors()) {
        CZynVisualManager2010::DrawBarBackground(dc, bar, client, clip, nonClient);
        return;
    }
    const COLORREF light = m_clrDockLight, dark = m_clrDockDark;
    if (IsOfClass(bar, "CZynRibbonBar"))
        FillDown(dc, client, dark, light);
    else if (IsOfClass(bar, "CZynStatusBar") || IsOfClass(bar, "CZynRibbonStatusBar"))
        dc->FillRect(client, &SystemInfo().m_brBarFace);
    else
        CZynVisualManager2010::DrawBarBackground(dc, bar, client, clip, nonClient);
}

void CZynVisualManagerScenicStyle::DrawMenuImageFrame(CDC* dc, CZynToolbarButton* button, CRect rect, int state)
{
    if (IsInMenu(button))
        CZynVisualManager2010::DrawMenuImageFrame(dc, button, rect, state);
    else
        Plain::DrawMenuImageFrame(dc, button, rect, state);
}

void CZynVisualManagerScenicStyle::DrawButtonBorder(CDC* dc, CZynToolbarButton* button, CRect rect, int state)
{
    // In a skinned menu the button gets no border at all.
    if (!IsSkinned() || !IsInMenu(button))
        Plain::DrawButtonBorder(dc, button, rect, state);
}

void CZynVisualManagerScenicStyle::DrawTabAreaBackground(CDC* dc, CRect rect, CZynBaseTabWnd* tabs)
{
    // Here and in DrawTab, the 2003 version is named to pass over the 2010 drawing of tabs.
    Plain::DrawTabAreaBackground(dc, rect, tabs);
}

void CZynVisualManagerScenicStyle::DrawTab(CDC* dc, CRect tab, int index, BOOL active, CZynBaseTabWnd* tabs)
{
    Plain::DrawTab(dc, tab, index, active, tabs);
}
