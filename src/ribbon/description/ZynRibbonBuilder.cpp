/*
 * Builds the controls of a ribbon bar and a status bar from the descriptions in m_model.
 * ConstructRibbonBar and ConstructStatusBar are the ways in; they walk the description from the
 * outside in, and for each part a Create method makes the object and a Construct method fills it.
 * Every element comes from CreateElement, which looks its kind up in the Makers table. The
 * functions there construct the control, pass it through SetElementProperties for the common
 * settings and then add what only that kind has. Sub items go back through CreateElement, so menus
 * can nest to any depth.
 */
#include "ribbon/description/ZynRibbonBuilder.h"

#include "controls/ZynFontComboBox.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonButtonsGroup.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonCheckBox.h"
#include "ribbon/ZynRibbonColorButton.h"
#include "ribbon/ZynRibbonColorComboBox.h"
#include "ribbon/ZynRibbonContextCaption.h"
#include "ribbon/ZynRibbonFontComboBox.h"
#include "ribbon/ZynRibbonFontSizeComboBox.h"
#include "ribbon/ZynRibbonHyperlink.h"
#include "ribbon/ZynRibbonLabel.h"
#include "ribbon/ZynRibbonMainButton.h"
#include "ribbon/ZynRibbonMainPanel.h"
#include "ribbon/ZynRibbonMainPanelButton.h"
#include "ribbon/ZynRibbonProgressBar.h"
#include "ribbon/ZynRibbonQATDefaultState.h"
#include "ribbon/ZynRibbonQuickAccessToolbar.h"
#include "ribbon/ZynRibbonSeparator.h"
#include "ribbon/ZynRibbonSlider.h"
#include "ribbon/ZynRibbonStatusBar.h"
#include "ribbon/ZynRibbonStatusBarPane.h"
#include "ribbon/ZynRibbonUndoButton.h"
#include "ribbon/ZynRibbonUserAccountButton.h"
#include "ribbon/description/ZynRibbonEditInfo.h"
#include "ribbon/description/ZynRibbonPaletteButtonInfo.h"

namespace
{

// Both ends belong to the range. A sub item with such an ID marks its button as a window list in
// SetElementProperties.
constexpr UINT FirstWindowCommand = 0xE130, LastWindowCommand = 0xE13F;
constexpr int KeyTipDelay = 200;
constexpr CSize MainButtonSize(45, 45);

// Without a loaded bitmap the target keeps what it has, so a description that names no images does
// not wipe out existing ones.
void CopyImages(const CZynXmlImageEntry& entry, CZynImageStrip& images)
{
    if (entry.m_images.m_hbmImageWell)
        entry.m_images.CopyTo(images);
}

// Null stands for no images. The pointer leads to the strip inside the description, not to a copy;
// the cast is there because the setters take a pointer that is not const.
CZynImageStrip* ImagesOf(const CZynXmlImageEntry& entry)
{
    return entry.m_images.m_hbmImageWell ? const_cast<CZynImageStrip*>(&entry.m_images) : nullptr;
}

// The result points into the given string, so it is good only while that string lives unchanged.
LPCTSTR OrNull(const CString& text)
{
    return text.IsEmpty() ? nullptr : LPCTSTR(text);
}

// --- What kinds of elements have of their own, beyond what SetElementProperties gives them

void Apply(CZynRibbonEdit& edit, const CZynRibbonEditInfo& info)
{
    // Zero or less means that the description gives no separate width for this case.
    if (info.m_nFloatyWidth > 0)
        edit.SetWidth(info.m_nFloatyWidth, TRUE);
    edit.SetTextAlign(info.m_nTextAlign);
    edit.SetSearchPrompt(info.m_strSearchPrompt);
}

// For combo boxes that show a list. A calculator box has none and gets only Apply.
void ApplyList(CZynRibbonComboBox& combo, const CZynRibbonComboBoxInfo& info)
{
    Apply(combo, info);
    combo.SetResizableDropDown(info.m_bResizableList);
    // Completion works on typed text, so the setting is passed on only when there is an edit box.
    if (info.m_bEditBox)
        combo.EnableInlineCompletion(info.m_bAutoComplete);
    // The description holds the height without scaling; the list needs it for the current DPI.
    combo.SetDropDownHeight(CZynCommonTools::ScaleByDpi(info.m_nDropDownHeight, nullptr));
    combo.AllowDuplicates(info.m_bDuplicates);
    combo.SetSelectionBarStyle(info.m_nSelectionBar);
}

// Selects the item with this text or, if there is none, puts the text into the edit box. Without
// an edit box an unknown value is dropped. The items have to be in the list before the call: with
// "10" in the list, "10" selects that item, while "11" can only become edit text.
void ShowValue(CZynRibbonComboBox& combo, const CString& value)
{
    if (value.IsEmpty())
        return;
    const int item = combo.FindItem(value);
    if (item >= 0)
        combo.SelectItemByIndex(item);
    else if (combo.HasEditBox())
        combo.SetEditText(value);
}

void ApplyValue(CZynRibbonEdit& edit, const CZynRibbonEditInfo& info)
{
    CString value = info.m_strValue;
    // Search mode is tested first, so a box with both flags set becomes a search box and gets no
    // spin range.
    if (info.m_bSearchMode) {
        edit.EnableSearchMode(TRUE, info.m_strSearchPrompt);
    } else if (info.m_bSpinButtons) {
        edit.EnableSpinButtons(info.m_nMin, info.m_nMax);
        // A spin box does not start out empty: with a range of 5 to 20 and no value it shows "5".
        if (value.IsEmpty())
            value.Format(u"%d", info.m_nMin);
    }
    if (!info.m_bSpinButtons)
        edit.EnableAutoComplete(info.m_bSuggestions, info.m_clrSuggestionText, info.m_clrSuggestionFill);
    edit.SetEditText(value);
}

// The part that undo, colour and gallery buttons have in common; all three are palette buttons.
void ApplyMenu(CZynRibbonPaletteButton& gallery, const CZynRibbonPaletteButtonInfo& info)
{
    gallery.m_bButtonMode = info.m_bButtonMode;
    gallery.m_bMenuResize = info.m_bMenuResize;
    gallery.m_bMenuResizeVertical = info.m_bMenuResizeVertical;
    gallery.m_bDrawDisabledItems = info.m_bDrawDisabledItems;
}

void ApplyGallery(CZynRibbonPaletteButton& gallery, const CZynRibbonPaletteButtonInfo& info)
{
    ApplyMenu(gallery, info);
    gallery.m_nInitialColumns = info.m_nInitialColumns;
    gallery.m_nIconsInMenuRow = info.m_nIconsInRow;
    gallery.m_nScrollButtons = info.m_nScrollButtons;
    gallery.m_nSelectionBar = info.m_nSelectionBar;
    gallery.m_bSyncSelection = info.m_bSyncSelection;
    gallery.m_bCalcIconPositions = info.m_bCalcIconPositions;
    gallery.m_bCheckBoxes = info.m_bCheckBoxes;
    gallery.m_nCheckBoxLocation = info.m_nCheckBoxLocation;
    gallery.m_bCheckBoxOverlaps = info.m_bCheckBoxOverlaps;
    gallery.m_bLabels = info.m_bLabels;
    gallery.m_nLabelLocation = info.m_nLabelLocation;
    gallery.m_clrLabel = info.m_clrLabel;
    // The two arrays run in parallel: entry i of sizes is the number of items in the group named
    // by entry i of groups.
    CStringArray groups;
    CArray<int, int> sizes;
    for (const CZynRibbonPaletteGroupInfo& group : info.m_groups) {
        groups.Add(group.m_strName);
        // A negative count is taken as an empty group, so -1 becomes 0.
        sizes.Add(std::max(group.m_nItems, 0));
    }
    gallery.SetItems(info.m_image.m_images, groups, sizes, info.m_toolTips, info.m_iconKeys);
}

// --- The elements, by the kinds of their descriptions

struct Maker {
    // Passed to each maker function for the length of one call; it only refers to the builder and
    // the description and owns neither.
    CZynRibbonBuilder& builder;
    const CZynRibbonBaseElementInfo& base;

    UINT ID() const { return base.m_ID.m_nValue; }
    // The cast is not checked at run time. It holds only because a kind in the Makers table is
    // paired with a function that asks for the description class of that kind.
    template <class Info>
    const Info& As() const
    {
        return static_cast<const Info&>(base);
    }
    // Gives back the element with its own type, so that the maker functions can create, set up and
    // keep it in one expression. FALSE for subItems leaves the sub items of the description out.
    template <class Element>
    Element* WithProperties(Element* element, BOOL subItems = TRUE) const
    {
        builder.SetElementProperties(*element, base, subItems);
        return element;
    }
};

// For kinds that are constructed empty and get everything, text and ID included, from
// SetSpecialElementProperties.
template <class Element>
CZynBaseRibbonElement* MakeSpecial(const Maker& maker)
{
    auto* element = new Element;
    maker.builder.SetSpecialElementProperties(*element, maker.base);
    return element;
}

CZynBaseRibbonElement* MakeLabel(const Maker& maker)
{
    auto* label = maker.WithProperties(new CZynRibbonLabel(maker.base.m_strText, maker.base.m_bAlwaysLarge));
    label->SetBoldMode(maker.As<CZynRibbonLabelInfo>().m_nBoldMode);
    return label;
}

CZynBaseRibbonElement* MakeFontComboBox(const Maker& maker)
{
    const auto& info = maker.As<CZynRibbonFontComboBoxInfo>();
    auto* combo = maker.WithProperties(new CZynRibbonFontComboBox(maker.ID(), info.m_nFontTypes, info.m_nCharSet,
                                                                  info.m_nPitchAndFamily, info.m_nWidth));
    // The constructor takes no edit box flag, so it is set here, before ShowValue asks for the
    // edit box.
    combo->SetHasEditBox(info.m_bEditBox);
    ApplyList(*combo, info);
    ShowValue(*combo, info.m_strValue);
    return combo;
}

CZynBaseRibbonElement* MakeFontSizeComboBox(const Maker& maker)
{
    const auto& info = maker.As<CZynRibbonFontSizeComboBoxInfo>();
    auto* combo = maker.WithProperties(new CZynRibbonFontSizeComboBox(maker.ID(), info.m_bEditBox, info.m_nWidth));
    ApplyList(*combo, info);
    ShowValue(*combo, info.m_strValue);
    return combo;
}

CZynBaseRibbonElement* MakeColorComboBox(const Maker& maker)
{
    const auto& info = maker.As<CZynRibbonColorComboBoxInfo>();
    auto* combo = maker.WithProperties(new CZynRibbonColorComboBox(maker.ID(), info.m_nWidth));
    ApplyList(*combo, info);
    combo->EnableAutomaticItem(info.m_bNoneItem, info.m_strNoneItem);
    // Any other value fills in no colours. This comes before ShowValue, which searches the items
    // for the value.
    switch (info.m_nColors) {
    case CZynRibbonColorComboBoxInfo::ThemeColors: combo->FillThemeColors(info.m_clrAutomatic); break;
    case CZynRibbonColorComboBoxInfo::NamedColors: combo->FillNamedColors(); break;
    case CZynRibbonColorComboBoxInfo::SystemColors: combo->FillSystemColors(); break;
    }
    ShowValue(*combo, info.m_strValue);
    return combo;
}

CZynBaseRibbonElement* MakeComboBox(const Maker& maker)
{
    const auto& info = maker.As<CZynRibbonComboBoxInfo>();
    // A calculator needs a place to type, so it gets an edit box even if the description does not
    // ask for one.
    auto* combo =
        maker.WithProperties(new CZynRibbonComboBox(maker.ID(), info.m_bCalculator || info.m_bEditBox, info.m_nWidth,
                                                    info.m_strText, info.m_nSmallImage, info.m_nSortOrder));
    // A calculator box is finished here: list settings, items and the initial value of the
    // description do not apply to it.
    if (info.m_bCalculator) {
        Apply(*combo, info);
        CZynCommandIdList commands;
        for (const UINT command : info.m_calculatorCommands)
            commands.AddTail(command);
        combo->EnableCalculator(TRUE, nullptr, &commands);
        return combo;
    }
    ApplyList(*combo, info);
    if (info.m_bSearchMode)
        combo->EnableSearchMode(TRUE, info.m_strSearchPrompt);
    // The items follow ApplyList, so the rule on duplicates is already set when they are added,
    // and precede ShowValue, which has to find the value among them.
    for (const CString& item : info.m_items)
        combo->AddItem(item);
    ShowValue(*combo, info.m_strValue);
    return combo;
}

CZynBaseRibbonElement* MakeEdit(const Maker& maker)
{
    const auto& info = maker.As<CZynRibbonEditInfo>();
    auto* edit =
        maker.WithProperties(new CZynRibbonEdit(maker.ID(), info.m_nWidth, info.m_strText, info.m_nSmallImage));
    Apply(*edit, info);
    ApplyValue(*edit, info);
    return edit;
}

CZynBaseRibbonElement* MakeUndoButton(const Maker& maker)
{
    const auto& info = maker.As<CZynRibbonUndoButtonInfo>();
    // The sub items of the description are not used for an undo button.
    auto* button = maker.WithProperties(
        new CZynRibbonUndoButton(maker.ID(), info.m_strText, info.m_nSmallImage, info.m_nLargeImage), FALSE);
    ApplyMenu(*button, info);
    return button;
}

CZynBaseRibbonElement* MakeColorButton(const Maker& maker)
{
    const auto& info = maker.As<CZynRibbonColorButtonInfo>();
    auto* button = maker.WithProperties(new CZynRibbonColorButton(
        maker.ID(), info.m_strText, info.m_bSimpleLook, info.m_nSmallImage, info.m_nLargeImage, info.m_color));
    // An empty label means no automatic button: the text is then null and the flag that follows
    // the colour is FALSE. With a label such as "Automatic", the text is passed and the flag is
    // TRUE.
    button->EnableAutomaticButton(OrNull(info.m_strAutomatic), info.m_clrAutomatic, !info.m_strAutomatic.IsEmpty(),
                                  info.m_strAutomaticToolTip, info.m_bAutomaticOnTop, info.m_bAutomaticBorder);
    // Here, too, an empty label is passed as null.
    button->EnableOtherButton(OrNull(info.m_strOther), info.m_strOtherToolTip);
    button->SetColorBoxSize(info.m_sizeIcon);
    ApplyMenu(*button, info);
    button->m_nIconsInMenuRow = info.m_nIconsInRow;
    button->m_nScrollButtons = info.m_nScrollButtons;
    if (info.m_groups.empty() && !info.m_bButtonMode)
        button->LockGroups(); // one without a name holds all colours
    return button;
}

CZynBaseRibbonElement* MakeGallery(const Maker& maker)
{
    const auto& info = maker.As<CZynRibbonPaletteButtonInfo>();
    auto* gallery = maker.WithProperties(
        new CZynRibbonPaletteButton(maker.ID(), info.m_strText, info.m_nSmallImage, info.m_nLargeImage));
    ApplyGallery(*gallery, info);
    return gallery;
}

CZynBaseRibbonElement* MakeHyperlink(const Maker& maker)
{
    const auto& info = maker.As<CZynRibbonHyperlinkInfo>();
    return maker.WithProperties(new CZynRibbonHyperlink(maker.ID(), info.m_strText, info.m_strLink));
}

CZynBaseRibbonElement* MakeAccountButton(const Maker& maker)
{
    const auto& info = maker.As<CZynRibbonUserAccountButtonInfo>();
    // The picture starts out empty, as nothing from the description is passed for it.
    auto* button = maker.WithProperties(new CZynRibbonUserAccountButton(maker.ID(), info.m_strText, CZynImage()));
    // The description tells where the text stands, the button where the picture stands: text on
    // the right puts the picture on the left.
    button->m_bPictureOnLeft = info.m_bTextOnRight;
    button->m_bRound = info.m_bRound;
    return button;
}

CZynBaseRibbonElement* MakeRadioButton(const Maker& maker)
{
    // Radio buttons share the description of check boxes, but its m_nMode is not used for them.
    const auto& info = maker.As<CZynRibbonCheckBoxInfo>();
    return maker.WithProperties(new CZynRibbonRadioButton(maker.ID(), info.m_strText, info.m_bTextOnRight));
}

CZynBaseRibbonElement* MakeCheckBox(const Maker& maker)
{
    const auto& info = maker.As<CZynRibbonCheckBoxInfo>();
    return maker.WithProperties(new CZynRibbonCheckBox(maker.ID(), info.m_strText, info.m_nMode, info.m_bTextOnRight));
}

CZynBaseRibbonElement* MakeStatusPane(const Maker& maker)
{
    const auto& info = maker.As<CZynRibbonStatusBarPaneInfo>();
    auto* pane = maker.WithProperties(new CZynRibbonStatusBarPane(maker.ID(), info.m_strText, info.m_bStatic, nullptr,
                                                                  OrNull(info.m_strAlmostLargeText)));
    pane->SetTextAlign(info.m_nTextAlign);
    return pane;
}

CZynBaseRibbonElement* MakeMainPanelButton(const Maker& maker)
{
    const auto& info = maker.As<CZynRibbonMainPanelButtonInfo>();
    return maker.WithProperties(new CZynRibbonMainPanelButton(maker.ID(), info.m_strText, info.m_nSmallImage));
}

CZynBaseRibbonElement* MakeCommandButton(const Maker& maker)
{
    const auto& info = maker.As<CZynRibbonCommandButtonInfo>();
    auto* button = maker.WithProperties(new CZynRibbonButton(maker.ID(), info.m_strText), FALSE);
    // These two calls come after WithProperties, because SetElementProperties sets both indices
    // from a button's description and would overwrite them. In menu mode the button has no image
    // at all, otherwise only the small one.
    button->SetImageIndex(info.m_bMenuMode ? -1 : info.m_nSmallImage, FALSE);
    button->SetImageIndex(-1, TRUE);
    return button;
}

CZynBaseRibbonElement* MakeButton(const Maker& maker)
{
    const auto& info = maker.As<CZynRibbonButtonInfo>();
    return maker.WithProperties(new CZynRibbonButton(maker.ID(), info.m_strText, info.m_nSmallImage, info.m_nLargeImage,
                                                     info.m_bAlwaysDescription));
}

CZynBaseRibbonElement* MakeSlider(const Maker& maker)
{
    const auto& info = maker.As<CZynRibbonSliderInfo>();
    auto* slider = maker.WithProperties(new CZynRibbonSlider(maker.ID(), info.m_nWidth, int(info.m_nStyle)));
    slider->SetZoomButtons(info.m_bZoomButtons, info.m_strZoomInToolTip, info.m_strZoomOutToolTip);
    // The range comes first, so that the position is set against the range it belongs to.
    slider->SetRange(info.m_nMin, info.m_nMax);
    slider->SetPos(info.m_nPos, FALSE);
    // The text for the width is handed over first, with TRUE; the label proper follows without it,
    // so the two calls must keep their order.
    if (!info.m_strWidthText.IsEmpty())
        slider->SetSecondLabel(info.m_strWidthText, TRUE);
    slider->SetSecondLabel(info.m_strSecondLabel);
    // NoColor means that the description gives no colour, and the first argument then turns the
    // custom colour off.
    slider->SetChannelColor(info.m_clrChannel != NoColor, info.m_clrChannel);
    return slider;
}

CZynBaseRibbonElement* MakeProgressBar(const Maker& maker)
{
    const auto& info = maker.As<CZynRibbonProgressBarInfo>();
    auto* bar =
        maker.WithProperties(new CZynRibbonProgressBar(maker.ID(), info.m_nWidth, info.m_nHeight, info.m_bVertical));
    bar->SetRange(info.m_nMin, info.m_nMax);
    bar->SetPos(info.m_nPos, FALSE);
    // The cast gives both branches of the conditional a common type.
    bar->SetInfiniteMode(info.m_bInfinite ? int(CZynRibbonProgressBar::ShortPiece)
                                          : CZynRibbonProgressBar::ShowsPosition);
    bar->SetThin(info.m_bThin);
    // As with the slider, the text for the width goes first and the label proper second.
    if (!info.m_strWidthText.IsEmpty())
        bar->SetSecondLabel(info.m_strWidthText, TRUE);
    bar->SetSecondLabel(info.m_strSecondLabel);
    return bar;
}

CZynBaseRibbonElement* MakeSeparator(const Maker& maker)
{
    const auto& info = maker.As<CZynRibbonSeparatorInfo>();
    // A separator skips SetElementProperties, so ID, texts and keys of its description have no
    // effect. Its visibility goes in through the constructor.
    auto* separator = new CZynRibbonSeparator(info.m_bHorz, info.m_bVisible);
    separator->SetAccTestingName(info.m_strAccName);
    separator->SetApplicationModes(info.m_nApplicationModes);
    return separator;
}

// Ties each kind to the function that makes it. Whole names are compared, so "Button" does not
// catch "Button_Main" and the order of the rows does not matter. A new kind needs a row here, and
// its function must ask As for the description class that goes with that kind.
constexpr struct {
    LPCWSTR kind;
    CZynBaseRibbonElement* (*make)(const Maker&);
} Makers[] = {
    {u"Button", MakeButton},
    {u"Button_Main", MakeSpecial<CZynRibbonMainButton>},
    {u"Button_Launch", MakeSpecial<CZynRibbonLaunchButton>},
    {u"Group", MakeSpecial<CZynRibbonButtonsGroup>},
    {u"Label", MakeLabel},
    {u"ComboBox_Font", MakeFontComboBox},
    {u"ComboBox_FontSize", MakeFontSizeComboBox},
    {u"ComboBox_Color", MakeColorComboBox},
    {u"ComboBox", MakeComboBox},
    {u"Edit", MakeEdit},
    {u"Button_Undo", MakeUndoButton},
    {u"Button_Color", MakeColorButton},
    {u"Button_Palette", MakeGallery},
    {u"Button_Hyperlink", MakeHyperlink},
    {u"Button_UserAccount", MakeAccountButton},
    {u"Button_Radio", MakeRadioButton},
    {u"Button_Check", MakeCheckBox},
    {u"StatusPane", MakeStatusPane},
    {u"Button_Main_Panel", MakeMainPanelButton},
    {u"Button_Command", MakeCommandButton},
    {u"Slider", MakeSlider},
    {u"Progress", MakeProgressBar},
    {u"Separator", MakeSeparator},
};

}

// Returns a new element that the caller has to hand on to a container, or null for a kind that is
// not in the table. Callers skip a null, so an unknown element is left out and the rest of the bar
// is still built.
CZynBaseRibbonElement* CZynRibbonBuilder::CreateElement(const CZynRibbonBaseElementInfo& info)
{
    for (const auto& maker : Makers)
        if (info.m_strElementName == maker.kind)
            return maker.make({*this, info});
    return nullptr;
}

// --- Properties

void CZynRibbonBuilder::SetElementID(CZynBaseRibbonElement& element, const CZynXmlNameValue& id)
{
    // Only the number is used; the name that goes with it stays in the description.
    element.SetID(id.m_nValue);
}

// Replaces an image index of the button by an icon of its own. The two flags are independent:
// large selects the icon slot to fill, largeIndex the index to take the image from. With TRUE and
// FALSE, the small image goes into the slot for the large icon. If the index is negative or no
// icon can be extracted, the button is left as it was.
void CZynRibbonBuilder::SetButtonIcon(CZynRibbonButton& button, BOOL large, CZynImageStrip& images, BOOL largeIndex)
{
    const int index = button.GetImageIndex(largeIndex);
    HICON icon = index < 0 ? nullptr : images.ExtractIcon(index);
    if (!icon)
        return;
    HICON& slot = large ? button.m_hLargeIcon : button.m_hSmallIcon;
    // The previous icon is destroyed only if the button owns its icons; otherwise the handle
    // belongs to someone else.
    if (slot && button.m_bDestroyIcons)
        DestroyIcon(slot);
    slot = icon;
    // From here on the button has to destroy the extracted icon. One flag covers both slots.
    button.m_bDestroyIcons = TRUE;
    // The icon now takes the place of the image. A second call for the same index finds -1 and
    // returns early.
    button.SetImageIndex(-1, largeIndex);
}

// Sets what all elements share and then, if both element and description are of a button kind, the
// button settings and sub items. It also serves elements that exist already, such as a panel's
// launch button. The maker functions call it right after construction, so later settings of theirs
// can override what is set here.
void CZynRibbonBuilder::SetElementProperties(CZynBaseRibbonElement& element, const CZynRibbonBaseElementInfo& info,
                                             BOOL subItems)
{
    element.SetAccTestingName(info.m_strAccName);
    element.m_bReplaceShortcutText = info.m_bTranslationAllowed;
    element.SetText(info.m_strText);
    element.SetToolTipText(info.m_strToolTip);
    element.SetDescription(info.m_strDescription);
    element.SetKeys(info.m_strKeys, info.m_strMenuKeys);
    element.SetApplicationModes(info.m_nApplicationModes);
    element.m_nSimplifiedType = info.m_nSimplifiedType;
    element.m_bHideInFullMode = info.m_bHideInFullMode;
    SetElementID(element, info.m_ID);

    auto* button = DYNAMIC_DOWNCAST(CZynRibbonButton, &element);
    const auto* buttonInfo = dynamic_cast<const CZynRibbonButtonInfo*>(&info);
    // Both sides must be buttons: the settings below are read from the one and written to the
    // other.
    if (!button || !buttonInfo)
        return;
    // A button that already has an icon keeps it and does not get the image indices.
    if (!button->m_hSmallIcon && !button->m_hLargeIcon) {
        button->SetImageIndex(buttonInfo->m_nSmallImage, FALSE);
        button->SetImageIndex(buttonInfo->m_nLargeImage, TRUE);
    }
    button->m_bAlwaysLarge = info.m_bAlwaysLarge;
    button->SetDefaultCommand(buttonInfo->m_bDefaultCommand);
    button->m_nQATType = buttonInfo->m_nQATType;

    auto* gallery = DYNAMIC_DOWNCAST(CZynRibbonPaletteButton, button);
    for (const auto& subInfo : buttonInfo->m_subItems) {
        // This leads back here for the sub item, which is how menus of any depth are built.
        // Nothing is created when sub items are not wanted.
        CZynBaseRibbonElement* item = subItems ? CreateElement(*subInfo) : nullptr;
        if (!item)
            continue;
        if (gallery) {
            // A gallery takes its sub items through a call of its own, which also tells whether
            // the item stands above the icons. The checks for window lists and user tools below
            // are skipped for it.
            gallery->AddSubItem(item, -1, subInfo->m_bPaletteTop);
            continue;
        }
        const UINT id = item->GetID();
        button->AddSubItem(item);
        // For example, a sub item with the ID 0xE131 lies in the range and turns the button into a
        // window list. The flag stays set, whatever other items follow.
        if (id >= FirstWindowCommand && id <= LastWindowCommand)
            button->m_bWindowList = TRUE;
        else if (id != 0 && id == SystemInfo().m_nUserToolsEntryCmd)
            button->m_bUserTools = TRUE;
    }
    button->SetDontCloseParentPopup(buttonInfo->m_bDontCloseParentPopup, TRUE);
}

// Handles the three kinds that need more than SetElementProperties, or that may exist before their
// description is applied. The class of the description selects the branch, and the element must be
// of the matching class; if it is not, nothing is changed.
void CZynRibbonBuilder::SetSpecialElementProperties(CZynBaseRibbonElement& element,
                                                    const CZynRibbonBaseElementInfo& info)
{
    if (auto* mainInfo = dynamic_cast<const CZynRibbonMainButtonInfo*>(&info)) {
        auto* button = DYNAMIC_DOWNCAST(CZynRibbonMainButton, &element);
        if (!button)
            return;
        SetElementProperties(*button, info);
        button->SetTabText(mainInfo->m_strTabText);
        // ImagesOf gives null for a strip that is not loaded, so the button is told plainly that
        // it has no such images.
        button->SetImages(ImagesOf(mainInfo->m_image), ImagesOf(mainInfo->m_tabImage));
    } else if (dynamic_cast<const CZynRibbonLaunchButtonInfo*>(&info)) {
        if (DYNAMIC_DOWNCAST(CZynRibbonLaunchButton, &element))
            SetElementProperties(element, info);
    } else if (auto* groupInfo = dynamic_cast<const CZynRibbonButtonsGroupInfo*>(&info)) {
        auto* group = DYNAMIC_DOWNCAST(CZynRibbonButtonsGroup, &element);
        if (!group)
            return;
        SetElementProperties(*group, info);
        group->SetImages(ImagesOf(groupInfo->m_images));
        group->SetSimplifiedImages(ImagesOf(groupInfo->m_mediumImages));
        // The buttons of a group are made like any other element and added in the order of the
        // description; unknown kinds are skipped.
        for (const auto& item : groupInfo->m_elements)
            if (CZynBaseRibbonElement* button = CreateElement(*item))
                group->AddButton(button);
    }
}

// --- Panels and categories

CZynRibbonPanel* CZynRibbonBuilder::CreatePanel(CZynRibbonCategory& category, const CZynRibbonPanelInfo& info)
{
    // The image index of a panel counts in the strip that the bar keeps for all its panels. A
    // category without a bar has no such strip, so its panel gets only a name.
    CZynRibbonBar* bar = category.GetRibbonBar();
    return bar ? category.AddPanel(info.m_strName, &bar->GetPanelImages(), info.m_nImage)
               : category.AddPanel(info.m_strName);
}

void CZynRibbonBuilder::ConstructPanel(CZynRibbonPanel& panel, const CZynRibbonPanelInfo& info)
{
    panel.SetAccTestingName(info.m_strAccName);
    panel.SetKeys(info.m_strKeys);
    panel.m_bJustifyColumns = info.m_bJustifyColumns;
    panel.m_bCenterColumnVert = info.m_bCenterColumnVert;
    panel.SetAlwaysAlignByColumn(info.m_bAlwaysAlignByColumn);
    panel.m_bPreserveElementOrder = info.m_bPreserveElementOrder;
    panel.m_nApplicationModes = info.m_nApplicationModes;
    // The two modes exclude each other; any other value leaves the panel's own behaviour alone.
    if (info.m_nCollapseMode == CZynRibbonPanelInfo::NeverCollapses)
        panel.SetNeverCollapse(TRUE);
    else if (info.m_nCollapseMode == CZynRibbonPanelInfo::AlwaysCollapsed)
        panel.SetAlwaysCollapsed(TRUE);
    // The launch button is part of the panel, so it is filled in here and not created.
    SetSpecialElementProperties(panel.GetLaunchButton(), info.m_launchButton);
    for (const auto& elementInfo : info.m_elements)
        if (CZynBaseRibbonElement* element = CreateElement(*elementInfo))
            panel.Add(element);
}

CZynRibbonCategory* CZynRibbonBuilder::CreateCategory(CZynRibbonBar& bar, const CZynRibbonCategoryInfo& info)
{
    // Only the image sizes go along here; ConstructCategory copies the images in afterwards.
    return bar.AddCategory(info.m_strName, 0, 0, m_model.m_sizeSmallImage, m_model.m_sizeLargeImage, nullptr, 0,
                           m_model.m_sizeMediumImage);
}

CZynRibbonCategory* CZynRibbonBuilder::CreateContextCategory(CZynRibbonBar& bar, const CZynRibbonContextInfo& context,
                                                             const CZynRibbonCategoryInfo& info)
{
    // Each category of a context passes the ID, caption text and colour of that context again. The
    // shared ID is what ConstructRibbonBar later finds the caption by.
    return bar.AddContextCategory(info.m_strName, context.m_strText, context.m_ID.m_nValue, context.m_nColor, 0, 0,
                                  m_model.m_sizeSmallImage, m_model.m_sizeLargeImage, nullptr, 0,
                                  m_model.m_sizeMediumImage);
}

// Fills a category that CreateCategory or CreateContextCategory has just added: images first, then
// panels, hidden elements and the collapse order.
void CZynRibbonBuilder::ConstructCategory(CZynRibbonCategory& category, const CZynRibbonCategoryInfo& info)
{
    CopyImages(info.m_smallImages, category.GetImages(CZynRibbonCategory::SmallImages));
    CopyImages(info.m_largeImages, category.GetImages(CZynRibbonCategory::LargeImages));
    CopyImages(info.m_mediumImages, category.GetImages(CZynRibbonCategory::MediumImages));
    category.SetAccTestingName(info.m_strAccName);
    category.GetTab().SetKeys(info.m_strKeys);
    category.m_nApplicationModes = info.m_nApplicationModes;
    // Only the resource name of the small images is kept.
    category.m_strImagesResource = info.m_smallImages.m_resource.m_strName;
    for (const auto& panelInfo : info.m_panels)
        if (CZynRibbonPanel* panel = CreatePanel(category, *panelInfo))
            ConstructPanel(*panel, *panelInfo);
    // Elements that stand directly in the category, outside any panel, are added as hidden ones.
    for (const auto& elementInfo : info.m_elements)
        if (CZynBaseRibbonElement* element = CreateElement(*elementInfo))
            category.AddHidden(element);
    // The description keeps the order in another container, so it is copied entry by entry. It is
    // set last, when the panels exist.
    CArray<int, int> order;
    for (const int panel : info.m_collapseOrder)
        order.Add(panel);
    category.SetCollapseOrder(order);
}

// --- Application menu and backstage

CZynRibbonPanel* CZynRibbonBuilder::CreateMainCategory(CZynRibbonBar& bar, const CZynRibbonMainCategoryInfo& info)
{
    CZynRibbonCategory* category =
        bar.AddMainCategory(info.m_strName, 0, 0, m_model.m_sizeSmallImage, m_model.m_sizeLargeImage);
    // The elements go into the first panel, so that is what the caller gets, or null if the
    // category could not be added.
    return category ? category->GetPanel(0) : nullptr;
}

void CZynRibbonBuilder::ConstructMainCategory(CZynRibbonBar& bar, const CZynRibbonMainCategoryInfo& info)
{
    // The cast gives null both when there is no panel and when it is of another class; the menu
    // then stays unfilled.
    auto* panel = DYNAMIC_DOWNCAST(CZynRibbonMainPanel, CreateMainCategory(bar, info));
    if (!panel)
        return;
    // Not checked for null: the bar has just delivered a panel of this category.
    CZynRibbonCategory& category = *bar.GetMainCategory();
    category.SetAccTestingName(info.m_strAccName);
    CopyImages(info.m_smallImages, category.GetImages(CZynRibbonCategory::SmallImages));
    CopyImages(info.m_largeImages, category.GetImages(CZynRibbonCategory::LargeImages));
    if (info.m_bSearch)
        panel->EnableCommandSearch(TRUE, info.m_strSearch, info.m_strSearchKeys, info.m_nSearchWidth);
    for (const auto& elementInfo : info.m_elements) {
        CZynBaseRibbonElement* element = CreateElement(*elementInfo);
        if (!element)
            continue;
        // The class of the description decides the place: main panel buttons go to the bottom, all
        // others into the panel proper.
        if (dynamic_cast<const CZynRibbonMainPanelButtonInfo*>(elementInfo.get()))
            panel->AddToBottom(element);
        else
            panel->Add(element);
    }
    if (info.m_bRecentFiles)
        panel->AddRecentFilesList(info.m_strRecentFiles, info.m_nRecentFilesWidth, info.m_bRecentFilePins);
}

CZynRibbonPanel* CZynRibbonBuilder::CreateBackstageCategory(CZynRibbonBar& bar,
                                                            const CZynRibbonBackstageCategoryInfo& info)
{
    CZynRibbonCategory* category = bar.AddBackstageCategory(info.m_strName, 0, m_model.m_sizeSmallImage);
    // Like CreateMainCategory, this returns the first panel or null.
    return category ? category->GetPanel(0) : nullptr;
}

// Only commands, separators and labels have a place there.
void CZynRibbonBuilder::ConstructBackstageCategory(CZynRibbonBar& bar, const CZynRibbonBackstageCategoryInfo& info)
{
    auto* panel = DYNAMIC_DOWNCAST(CZynRibbonMainPanel, CreateBackstageCategory(bar, info));
    if (!panel)
        return;
    CZynRibbonCategory& category = *bar.GetBackstageCategory();
    category.SetAccTestingName(info.m_strAccName);
    CopyImages(info.m_smallImages, category.GetImages(CZynRibbonCategory::SmallImages));
    // Both lists take the same steps; the address of the list tells below whether an element goes
    // to the bottom.
    for (const auto* list : {&info.m_elements, &info.m_bottomElements})
        for (const auto& elementInfo : *list) {
            const CString& kind = elementInfo->m_strElementName;
            const BOOL belongs = kind == u"Button_Command" || kind == u"Separator" || kind == u"Label";
            // Other kinds are not even created, so there is nothing to delete for them.
            CZynBaseRibbonElement* element = belongs ? CreateElement(*elementInfo) : nullptr;
            if (!element)
                continue;
            // The element is marked before the panel gets it.
            element->SetMainPanelElement();
            if (list == &info.m_bottomElements)
                panel->AddToBottom(element);
            else
                panel->Add(element);
        }
}

// The bar deletes it.
CZynRibbonMainButton* CZynRibbonBuilder::CreateMainButton(CZynRibbonBar& bar)
{
    auto* button = new CZynRibbonMainButton;
    bar.SetMainButton(button, MainButtonSize, TRUE);
    return button;
}

// --- The ribbon bar

void CZynRibbonBuilder::ConstructRibbonBar(CZynRibbonBar& bar)
{
    // The order below matters in places: the panel images must be there before categories are
    // built, since CreatePanel refers to them, and the caption of a context can be found only
    // after its categories have been added.
    const CZynRibbonBarInfo& info = m_model.m_ribbonBar;
    // This static call comes before the first panel of the bar is made.
    CZynRibbonPanel::ResetDefaultButtonIds();
    bar.SetVersionStamp(int(m_model.m_dwVersionStamp));
    bar.SetToolTipOptions(info.m_bToolTips, info.m_bToolTipDescriptions);
    bar.SetKeyTipOptions(info.m_bKeyTips, KeyTipDelay);
    bar.EnablePrintPreview(info.m_bPrintPreview);
    if (info.m_bHideSingleTab)
        bar.SetHideSingleTab(TRUE);
    bar.SetBackstageEnabled(info.m_bBackstageMode);
    bar.SetBackstagePageCaptions(info.m_bBackstagePageCaptions);
    // A static member, so the setting holds for every font combo box in the program and not just
    // for this bar.
    CZynFontComboBox::m_bDrawUsingFont = info.m_bDrawUsingFont;
    CopyImages(info.m_images, bar.GetPanelImages());

    if (info.m_mainButton) {
        CZynRibbonMainButton* button = bar.GetMainButton();
        // A main button that the bar already has is reused and only gets new properties. Without
        // one, CreateMainButton makes it and gives it to the bar first.
        SetSpecialElementProperties(button ? *button : *CreateMainButton(bar), *info.m_mainButton);
    }
    if (info.m_mainCategory)
        ConstructMainCategory(bar, *info.m_mainCategory);
    if (info.m_backstageCategory)
        ConstructBackstageCategory(bar, *info.m_backstageCategory);
    // The images shared by the elements beside the tabs are set before those elements are added.
    bar.SetTabElementsImages(ImagesOf(info.m_images), ImagesOf(info.m_mediumImages));
    AddTabElements(bar, info);
    AddTabElementsAt(bar, info, TRUE);

    for (const auto& categoryInfo : info.m_categories)
        if (CZynRibbonCategory* category = CreateCategory(bar, *categoryInfo))
            ConstructCategory(*category, *categoryInfo);
    for (const auto& context : info.m_contexts) {
        for (const auto& categoryInfo : context->m_categories)
            if (CZynRibbonCategory* category = CreateContextCategory(bar, *context, *categoryInfo))
                ConstructCategory(*category, *categoryInfo);
        // Looked up by ID, as the caption is not returned when a category is added. If the bar has
        // no caption for this ID, for example, the name is simply not set.
        if (CZynRibbonContextCaption* caption = bar.FindContext(context->m_ID.m_nValue))
            caption->SetAccTestingName(context->m_strAccName);
    }
    ConstructQuickAccessToolbar(bar, info);
    ConstructCaption(bar, info.m_caption);

    bar.SetToolTipFooter(info.m_bHelpPrompt, info.m_strHelpPrompt);
    const CZynRibbonBarInfo::CommandSearch& search = info.m_commandSearch;
    bar.EnableCommandSearch(search.m_bEnabled, search.m_strPrompt, search.m_nWidth, search.m_strKeys,
                            search.m_strToolTip, search.m_strDescription, FALSE);
    // The options that EnableCommandSearch does not take are copied one by one; a new option in
    // the description needs a line here to have an effect.
    CZynRibbonSearchOptions options;
    options.m_bSkipDisabled = search.m_bSkipDisabled;
    options.m_nMaxResults = search.m_nMaxResults;
    options.m_bAllCategories = search.m_bAllCategories;
    options.m_bAlwaysRebuild = search.m_bAlwaysRebuild;
    options.m_nPlacement = search.m_nPlacement;
    options.m_nIconStyle = search.m_nIconStyle;
    options.m_bFixedWidth = search.m_bFixedWidth;
    bar.SetCommandSearchOptions(options);

    bar.SetImagesLuminosity(info.m_dImagesLuminosity, info.m_nGalleryIconsLook);
    bar.SetContextCaptionsVisible(info.m_nContextCaptions);
    bar.m_bPaletteScrollButtons = info.m_bPaletteScrollButtons;
    bar.SetSizeSpacing(info.m_sizeSpacing.cx, info.m_sizeSpacing.cy, FALSE);
}

void CZynRibbonBuilder::AddTabElementsAt(CZynRibbonBar& bar, const CZynRibbonBarInfo& info, BOOL left)
{
    const CZynRibbonButtonsGroupInfo& group = left ? info.m_leftTabElements : info.m_tabElements;
    (left ? bar.GetTabElements() : bar.GetCaptionElements()).SetAccTestingName(group.m_strAccName);
    // Elements are added in the order of the description, and the flag passes on which side of the
    // tabs they go to.
    for (const auto& elementInfo : group.m_elements)
        if (CZynBaseRibbonElement* element = CreateElement(*elementInfo))
            bar.AddTabElement(element, left);
}

void CZynRibbonBuilder::ConstructQuickAccessToolbar(CZynRibbonBar& bar, const CZynRibbonBarInfo& info)
{
    const CZynRibbonQATInfo& toolbar = info.m_quickAccess;
    bar.GetQuickAccessToolbar().SetAccTestingName(toolbar.m_strAccName);
    bar.SetQuickAccessToolbarOnTop(toolbar.m_bOnTop);
    bar.ShowQuickAccessToolbar(toolbar.m_bVisible);
    bar.ShowQuickAccessToolbarLabels(toolbar.m_bLabels);
    bar.SetQuickAccessToolbarEditFlags(int(toolbar.m_nEditFlags));
    // Without commands the bar keeps the default state it has, unless the description insists on a
    // toolbar; then an empty state is set.
    if (toolbar.m_items.empty() && !toolbar.m_bAlwaysCreate)
        return;
    CZynRibbonQATDefaultState state;
    // Commands that start out hidden are added, too, with their flag, so the state knows them all.
    for (const CZynRibbonQATItemInfo& item : toolbar.m_items)
        state.AddCommand(item.m_ID.m_nValue, item.m_bVisible);
    bar.SetQuickAccessDefaultState(state);
}

void CZynRibbonBuilder::ConstructCaption(CZynRibbonBar& bar, const CZynRibbonCaptionInfo& info)
{
    bar.SetFrameIconMode(info.m_nFrameIcon, FALSE);
    bar.SetCaptionStyle(info.m_nTextAlign, FALSE);
    // These elements stand in the caption and are made by the same CreateElement as those in
    // panels.
    for (const auto& elementInfo : info.m_elements)
        if (CZynBaseRibbonElement* element = CreateElement(*elementInfo))
            bar.AddCaptionElement(element);
}

// --- The status bar

void CZynRibbonBuilder::ConstructStatusBar(CZynRibbonStatusBar& bar)
{
    const CZynRibbonStatusBarInfo& info = m_model.m_statusBar;
    // The bar's strip is filled before any element is added.
    CopyImages(info.m_images, bar.m_images);
    for (const auto& item : info.m_elements.m_items) {
        CZynBaseRibbonElement* element = CreateElement(*item.m_element);
        if (!element)
            continue;
        // A separator gets no label and is always shown here, whatever the item says. For other
        // elements, label and visibility come from the item.
        const BOOL separator = element->IsSeparator();
        bar.AddElement(element, separator ? u"" : LPCTSTR(item.m_strLabel), separator || item.m_bVisible);
    }
    // Extended elements have no exception for separators: label and visibility are passed on as
    // they stand in the item.
    for (const auto& item : info.m_extendedElements.m_items)
        if (CZynBaseRibbonElement* element = CreateElement(*item.m_element))
            bar.AddExtendedElement(element, item.m_strLabel, item.m_bVisible);
}
