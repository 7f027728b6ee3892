// Chooses, loads and releases the style of the 2007 look.

#include "theme/ZynVisualManager2007.h"

#include "core/WindowLists.h"
#include "core/ZynResourceScope.h"
#include "core/ZynTagParser.h"
#include "core/ZynValueScope.h"
#include "theme/DrawTools.h"
#include "theme/ThemeRegistry.h"

using namespace theme;
using Painter = CZynGdiPainter;

// Turns a theme number into a style, finds the style's text among the resources and fills the
// theme's colours, brushes and pens from it. SetStyle and SetResourceHandle change static values
// that all themes of this class share; an installed theme then runs SetupColors, which leads
// through SetupStyle and ReadStyle to AdoptColors. SetupStyle first throws away the last style and
// builds the 2003 look, so that look remains wherever the loading stops early. The static choice
// outlives a theme object, and the constructor reads whatever was chosen before it.
IMPLEMENT_DYNCREATE(CZynVisualManager2007, CZynVisualManager2003)

namespace
{

constexpr LPCWSTR StyleType = u"STYLE_XML";

void ChooseStyle(int theme)
{
    // The theme numbers start at 5 and have Silver before Aqua, unlike the enumeration, hence the
    // table: theme 7 takes styles[2], which is Silver with the value 3. A number outside 5 to 8
    // would read past the table.
    constexpr int styles[] = {CZynVisualManager2007::Blue, CZynVisualManager2007::Black, CZynVisualManager2007::Silver,
                              CZynVisualManager2007::Aqua};
    CZynVisualManager2007::SetStyle(styles[theme - 5]);
}

ThemeRegistry blue(5, RUNTIME_CLASS(CZynVisualManager2007), &ChooseStyle);
ThemeRegistry black(6, RUNTIME_CLASS(CZynVisualManager2007), &ChooseStyle);
ThemeRegistry silver(7, RUNTIME_CLASS(CZynVisualManager2007), &ChooseStyle);
ThemeRegistry aqua(8, RUNTIME_CLASS(CZynVisualManager2007), &ChooseStyle);

// The installed theme, when it is of this kind and no other.
CZynVisualManager2007* GetInstalled()
{
    if (!CZynThemeAnswers::IsInstalled())
        return nullptr;
    CZynVisualManager& theme = Theme();
    // The exact class is compared, so a theme derived from this one gives null here, and SetStyle
    // then only stores the number.
    return theme.GetRuntimeClass() == RUNTIME_CLASS(CZynVisualManager2007) ? static_cast<CZynVisualManager2007*>(&theme)
                                                                           : nullptr;
}

}

CZynVisualManager2007::CZynVisualManager2007(BOOL temporary) : CZynVisualManager2003(temporary)
{
    // In a constructor the call can't reach a derived class. A derived theme with a style of its
    // own has to run its set-up in its own constructor.
    CZynVisualManager2007::SetupColors();
}

CZynVisualManager2007::~CZynVisualManager2007() = default;

// --- The style

CString CZynVisualManager2007::GetStyleResourceID(int style)
{
    constexpr LPCWSTR colors[] = {u"BLUE_", u"BLACK_", u"AQUA_", u"SILVER_"};
    // The table follows the order of the enumeration. Silver, 3, gives
    // SILVER_IDX_ZYL_OFFICE2007_STYLE; a number out of range gives the name without a colour in
    // front.
    return CString(style >= Blue && style <= Silver ? colors[style] : u"") + u"IDX_ZYL_OFFICE2007_STYLE";
}

CString CZynVisualManager2007::MakeResourceID(LPCWSTR image)
{
    return m_strPrefix + image;
}

BOOL CZynVisualManager2007::SetStyle(int style)
{
    CZynVisualManager2007* installed = GetInstalled();
    if (!installed) {
        // Nothing is looked up here, so a style without a resource is accepted too. Reading waits
        // for the constructor of the next theme.
        m_nStyle = style;
        return TRUE;
    }
    // The second condition lets the same style be tried again after a failed loading.
    if (style == m_nStyle && installed->m_bStyleLoaded)
        return TRUE;
    const CString resource = GetStyleResourceID(style);
    HINSTANCE module = AfxFindResourceHandle(resource, StyleType);
    // AfxFindResourceHandle also returns a module when it finds nothing, so the resource itself
    // has to be looked for before the old style is given up.
    if (!::FindResourceW(module, resource, StyleType))
        return FALSE;
    // This sets the module to null, without which SetResourceHandle would see the same module and
    // return before reading the new style. It also sets the style to Blue, so the new number must
    // be stored after it and before SetResourceHandle reads by it.
    CleanStyle();
    m_nStyle = style;
    SetResourceHandle(module);
    return TRUE;
}

void CZynVisualManager2007::SetResourceHandle(HINSTANCE module)
{
    if (module == m_hStyleModule)
        return;
    m_hStyleModule = module;
    if (CZynVisualManager2007* installed = GetInstalled()) {
        installed->SetupColors();
        WindowLists::InvalidateAll();
    }
}

void CZynVisualManager2007::CleanStyle()
{
    m_hStyleModule = nullptr;
    m_nStyle = Blue;
    m_strPrefix.Empty();
}

void CZynVisualManager2007::ReleaseStyle()
{
    for (CZynSkin& skin : m_skins)
        skin.Clear();
    // Back to initial values, so that nothing of the last style shows through where the next one
    // leaves a value out.
    m_style = {};
    m_bStyleLoaded = FALSE;
    for (CBrush* brush : {&m_brDialogBack, &m_brDialogButtons, &m_brListBack, &m_brMainClient, &m_brMenuGroup})
        brush->DeleteObject();
}

bool CZynVisualManager2007::IsSkinned() const
{
    // The colour depth is asked at each call, because it can change while a style stays loaded.
    return m_bStyleLoaded && !IsLowColor();
}

void CZynVisualManager2007::SetupColors()
{
    SetupStyle(GetStyleResourceID(m_nStyle), 20);
}

void CZynVisualManager2007::SetupStyle(const CString& resource, int type)
{
    // Must come first: it clears m_bStyleLoaded, so each early return below leaves a theme that
    // isn't skinned.
    ReleaseStyle();
    SystemInfo().UpdateSysColors(); // the last style's colours stand there
    CZynVisualManager2003::SetupColors();
    if (IsLowColor())
        return;
    m_nPopupMenuBorder = 1;
    const CZynResourceScope libraryResources;
    AFX_MODULE_STATE* state = AfxGetModuleState();
    // Without a module of its own the style is looked for under the handle that is current at this
    // point, after libraryResources was made, so the order of the two declarations counts.
    CZynValueScope<HINSTANCE> module(state->m_hCurrentResourceHandle,
                                     m_hStyleModule ? m_hStyleModule : state->m_hCurrentResourceHandle);
    CZynTagParser parser;
    CString text;
    if (!parser.LoadFromResource(resource, StyleType) || !parser.ExtractTag(u"STYLE", text))
        return;
    // Set only now, since ReleaseStyle has reset the whole of m_style, and before ReadStyle, so
    // that the readers find it.
    m_style.type = type;
    m_strPrefix.Empty();
    m_bStyleLoaded = ReadStyle(text);
    if (m_bStyleLoaded)
        AdoptColors();
}

// The operations of the 2003 and XP themes that aren't painted by pictures find the style's colours in their own.
void CZynVisualManager2007::AdoptColors()
{
    const CZynSystemInfo& info = SystemInfo();
    // The inherited drawing fills with one flat colour where the style has a fade from light to
    // dark, so it gets the colour halfway between.
    const auto middle = [](COLORREF light, COLORREF dark) { return Painter::BlendColors(light, dark, 50); };
    m_clrBarBack = m_style.barBack;
    m_clrPaletteGutter = m_style.menuRarely;
    m_clrHighlight = m_clrMenuItemHighlight = middle(m_clrHotLight, m_clrHotDark);
    m_clrHighlightDn = middle(m_clrPressedLight, m_clrPressedDark);
    m_clrHighlightChecked = middle(m_clrCheckedLight, m_clrCheckedDark);
    m_clrSeparator = m_style.menuSeparator[0] == None ? info.m_clrBarShadow : m_style.menuSeparator[0];
    m_clrInactiveTabText = m_style.tab3D.text.normal;
    m_clrGripper = m_clrGripperDots = m_clrPaneBorder = m_clrGridHeaderSeparator = info.m_clrBarShadow;
    m_clrSmallCaptionButton = info.m_clrBarFace;
    m_clrSmallCaptionButtonBorder = m_clrBarShadowCopy = info.m_clrBarShadow;
    m_clrBarTextCopy = info.m_clrBarText;
    m_clrEditBack = info.m_clrBarWindow;
    m_clrEditDisabledBack = info.m_clrBarFace;
    m_clrToolbarLightShade = m_clrToolbarLight;
    m_clrToolbarDarkShade = m_clrToolbarDark;
    m_clrGridHighlight = info.m_clrHilite;

    const skin::Style::TaskCaption &task = m_style.task, &special = m_style.specialTask;
    // None means that the style gives no such colour; the one set by the 2003 theme then stays.
    const auto adopt = [](COLORREF& color, COLORREF given) { color = given == None ? color : given; };
    adopt(m_clrTaskCaptionLeft, task.light[0]);
    adopt(m_clrTaskCaptionRight, task.dark[0]);
    adopt(m_clrTaskAreaTop, task.areaLight);
    adopt(m_clrTaskAreaBottom, task.areaDark);
    adopt(m_clrSpecialFirst, special.light[0]);
    adopt(m_clrSpecialSecond, special.dark[0]);
    adopt(m_clrSpecialHint, special.areaLight);
    adopt(m_clrTaskBorder, m_style.taskBorder);
    adopt(m_clrTaskTextHot, task.text[1]);
    m_clrTabFace = m_clrToolbarLight;
    adopt(m_clrExpandBoxLight, m_style.gridExpandLight);
    adopt(m_clrExpandBoxDark, m_style.gridExpandDark);
    m_clrPlannerSelectionFill = m_style.todayFinish[0];
    m_clrPlannerSelectionBorder = m_style.todayBorder;

    // The table copies the colours, so it must stand after all assignments above. A colour changed
    // later would not reach its brush.
    const std::pair<CBrush*, COLORREF> brushes[] = {{&m_brBarBack, m_clrBarBack},
                                                    {&m_brMenuJunction, m_clrBarBack},
                                                    {&m_brPaletteGutter, m_clrPaletteGutter},
                                                    {&m_brMenuBack, m_clrMenuBack},
                                                    {&m_brLightFace, m_clrToolbarLight},
                                                    {&m_brHighlight, m_clrHighlight},
                                                    {&m_brHighlightDn, m_clrHighlightDn},
                                                    {&m_brHighlightChecked, m_clrHighlightChecked},
                                                    {&m_brBarFace, info.m_clrBarFace},
                                                    {&m_brToolbarLight, m_clrToolbarLight},
                                                    {&m_brBarShadow, info.m_clrBarShadow},
                                                    {&m_brEditDisabledBack, m_clrEditDisabledBack},
                                                    {&m_brDialogBack, m_style.dialogBack},
                                                    {&m_brDialogButtons, m_style.dialogButtons},
                                                    {&m_brListBack, info.m_clrBarLight}};
    for (const auto& [brush, color] : brushes)
        Renew(*brush, color);
    // Without a colour this brush, like the one for menu groups, stays without a handle as
    // ReleaseStyle left it.
    if (m_style.mainClient != None)
        Renew(m_brMainClient, m_style.mainClient);
    if (m_style.menuGroupBack != None)
        Renew(m_brMenuGroup, m_style.menuGroupBack);
    const std::pair<CPen*, COLORREF> pens[] = {{&m_penSeparator, m_clrSeparator},
                                               {&m_penHighlightBorder, m_clrHighlightBorder},
                                               {&m_penToolbarEdge, m_clrToolbarEdge},
                                               {&m_penTaskBorder, m_clrTaskBorder},
                                               {&m_penPlannerMarkerBorder, m_clrPlannerSelectionBorder}};
    for (const auto& [pen, color] : pens)
        Renew(*pen, color);
}
