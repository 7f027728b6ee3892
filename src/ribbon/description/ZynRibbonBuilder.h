/*
 * Declares the steps by which a ribbon description becomes live bars, as virtual methods that a
 * derived class can replace singly. Create methods return pointers to what they make, while
 * Construct and Set methods take the bar, panel, category or element they work on by reference, so
 * it has to exist before the call. The steps share the model through one const reference, which
 * lets an override read the description but not change it.
 */
#pragma once
// Builds live bars from a description. A program that wants elements of its own derives from it and changes single
// steps.

#include "ribbon/description/ZynRibbonXmlModel.h"

// Forward declarations are enough here because the methods take and return these types by
// reference or pointer; an override that uses their members has to include their headers.
class CZynBaseRibbonElement;
class CZynRibbonBar;
class CZynRibbonButton;
class CZynRibbonButtonsGroup;
class CZynRibbonCategory;
class CZynRibbonColorButtonInfo;
class CZynRibbonComboBox;
class CZynRibbonComboBoxInfo;
class CZynRibbonEdit;
class CZynRibbonEditInfo;
class CZynRibbonLaunchButton;
class CZynRibbonMainButton;
class CZynRibbonMainPanel;
class CZynRibbonPaletteButton;
class CZynRibbonPaletteButtonInfo;
class CZynRibbonPanel;
class CZynRibbonStatusBar;

class CZynRibbonBuilder
{
public:
    // Keeps a reference and no copy, so the model has to outlive the builder; a temporary passed
    // here would leave m_model dangling.
    explicit CZynRibbonBuilder(const CZynRibbonXmlModel& model) : m_model(model) {}
    virtual ~CZynRibbonBuilder() = default;

    // What the bars hold already stays. Nothing is laid out.
    virtual void ConstructRibbonBar(CZynRibbonBar& bar);
    virtual void ConstructStatusBar(CZynRibbonStatusBar& bar);

    // The caller's. Null: nothing is made of such a description.
    virtual CZynBaseRibbonElement* CreateElement(const CZynRibbonBaseElementInfo& info);
    virtual CZynRibbonPanel* CreatePanel(CZynRibbonCategory& category, const CZynRibbonPanelInfo& info);
    virtual CZynRibbonCategory* CreateCategory(CZynRibbonBar& bar, const CZynRibbonCategoryInfo& info);
    // The context comes along because the category's description holds no ID, text or colour of
    // the context it belongs to.
    virtual CZynRibbonCategory* CreateContextCategory(CZynRibbonBar& bar, const CZynRibbonContextInfo& context,
                                                      const CZynRibbonCategoryInfo& info);
    virtual CZynRibbonPanel* CreateMainCategory(CZynRibbonBar& bar, const CZynRibbonMainCategoryInfo& info);
    virtual CZynRibbonPanel* CreateBackstageCategory(CZynRibbonBar& bar, const CZynRibbonBackstageCategoryInfo& info);
    virtual CZynRibbonMainButton* CreateMainButton(CZynRibbonBar& bar);

    virtual void SetElementID(CZynBaseRibbonElement& element, const CZynXmlNameValue& id);
    // An icon of its own in place of an image of a strip
    virtual void SetButtonIcon(CZynRibbonButton& button, BOOL large, CZynImageStrip& images, BOOL largeIndex);
    // A default argument follows the static type of the call, not the override that runs. An
    // override should therefore repeat TRUE, or calls through the derived type could behave
    // differently from calls through this class.
    virtual void SetElementProperties(CZynBaseRibbonElement& element, const CZynRibbonBaseElementInfo& info,
                                      BOOL subItems = TRUE);
    virtual void SetSpecialElementProperties(CZynBaseRibbonElement& element, const CZynRibbonBaseElementInfo& info);

    virtual void ConstructQuickAccessToolbar(CZynRibbonBar& bar, const CZynRibbonBarInfo& info);
    virtual void AddTabElementsAt(CZynRibbonBar& bar, const CZynRibbonBarInfo& info, BOOL left);
    // Goes through the virtual AddTabElementsAt with left as FALSE, so an override of that method
    // takes effect here too.
    virtual void AddTabElements(CZynRibbonBar& bar, const CZynRibbonBarInfo& info)
    {
        AddTabElementsAt(bar, info, FALSE);
    }
    virtual void ConstructPanel(CZynRibbonPanel& panel, const CZynRibbonPanelInfo& info);
    virtual void ConstructCategory(CZynRibbonCategory& category, const CZynRibbonCategoryInfo& info);
    virtual void ConstructMainCategory(CZynRibbonBar& bar, const CZynRibbonMainCategoryInfo& info);
    virtual void ConstructBackstageCategory(CZynRibbonBar& bar, const CZynRibbonBackstageCategoryInfo& info);
    virtual void ConstructCaption(CZynRibbonBar& bar, const CZynRibbonCaptionInfo& info);

protected:
    const CZynRibbonXmlModel& m_model;
};
