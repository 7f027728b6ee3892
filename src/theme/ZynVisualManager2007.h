#pragma once
// The 2007 look: frames, bars, tabs and buttons are painted from pictures. A style text (resource type STYLE_XML) names
// them and all colours; tools/skins makes both. Without a style, at few colours and in high
// contrast the look is that of the 2003 theme.

#include "theme/SkinStyle.h"
#include "theme/ZynSkin.h"
#include "theme/ZynVisualManager2003.h"

class CZynTagParser;

class CZynVisualManager2007 : public CZynVisualManager2003
{
    DECLARE_DYNCREATE(CZynVisualManager2007)

public:
    enum { Blue, Black, Aqua, Silver };

    explicit CZynVisualManager2007(BOOL temporary = FALSE);
    ~CZynVisualManager2007() override;

    // The style of all 2007 themes. Selecting one reads it at once when such a theme is in use; FALSE, for one that
    // doesn't exist, changes nothing.
    static BOOL SetStyle(int style);
    static int GetStyle() { return m_nStyle; }
    static void SetResourceHandle(HINSTANCE module); // where the style's resources are
    static void CleanStyle();
    static CString GetStyleResourceID(int style);
    static CString MakeResourceID(LPCWSTR image);

    virtual void ReleaseStyle();
    virtual BOOL UseSmallMenuBarSysButtons() { return FALSE; }
    virtual BOOL UseNormalPaneCaptionButtons() { return TRUE; }

    // Each reads one section of the style text, in this order.
    virtual BOOL ReadStyle(const CString& text);
    virtual BOOL ReadVersionSection(const CString& text); // FALSE: it isn't a style of this theme
    virtual BOOL ReadGlobalsSection(const CString& text);
    virtual BOOL ReadMainWndSection(const CString& text);
    virtual BOOL ReadMenuSection(const CString& text);
    virtual BOOL ReadBarsSection(const CString& text);
    virtual BOOL ReadEditSection(const CString& text);
    virtual BOOL ReadComboSection(const CString& text);
    virtual BOOL ReadTaskSection(const CString& text);
    virtual BOOL ReadTabsSection(const CString& text);
    virtual BOOL ReadHeaderSection(const CString& text);
    virtual BOOL ReadRibbonSection(const CString& text);
    virtual BOOL ReadPlannerSection(const CString& text);
    virtual BOOL ReadGridSection(const CString& text);
    virtual BOOL ReadOutlookSection(const CString& text);
    virtual BOOL ReadPopupSection(const CString& text);
    virtual BOOL ReadSliderSection(const CString& text);
    virtual BOOL ReadCalculatorSection(const CString& text);
    virtual BOOL ReadGaugeSection(const CString& text);

    void SetupColors() override;

protected:
    // The whole set-up of a skinned theme: the base's colours, then those of the style.
    void SetupStyle(const CString& resource, int type);
    // Not at few colours nor in high contrast.
    bool IsSkinned() const;
    CZynSkin& Skin(skin::Skin skin) { return m_skins[skin]; }

    // An element that describes a picture. Without one the picture stays empty.
    BOOL ReadSkin(CZynTagParser& parser, LPCWSTR key, skin::Skin skin, LPCWSTR image, int options = CZynSkin::Plain);
    void ReadContextSkins(CZynTagParser& parser, LPCWSTR key, skin::ContextPart part, LPCWSTR image);
    void AssignSkin(const CString& description, skin::Skin skin, LPCWSTR image, int options = CZynSkin::Plain);
    void ReadButtonFaces(CZynTagParser& parser, skin::Faces& faces, skin::Skin image);
    void ReadRibbonPanels(CZynTagParser& parser); // what the ribbons of all styles have in common
    void ReadRibbonEdit(CZynTagParser& parser);
    void ReadRibbonStatus(CZynTagParser& parser);
    void ReadRibbonRest(CZynTagParser& parser);
    void ReadRibbonSlider(CZynTagParser& parser);
    void ReadRibbonProgress(CZynTagParser& parser);
    void SetGlyphColors(CZynTagParser& menu);
    void SetRibbonDefaults();
    void SetGridDefaults();
    void DeriveGridColors();
    void AdoptColors(); // by the drawing that the theme inherits

    static inline int m_nStyle = Blue;
    static inline HINSTANCE m_hStyleModule = nullptr;
    static inline CString m_strPrefix; // of the names of the style's pictures

    BOOL m_bStyleLoaded = FALSE;
    skin::Style m_style;
    std::array<CZynSkin, skin::Count> m_skins;
    CBrush m_brDialogBack, m_brDialogButtons, m_brListBack, m_brMainClient, m_brMenuGroup;
};
