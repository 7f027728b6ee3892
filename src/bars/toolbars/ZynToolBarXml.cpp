// Toolbars that are described in XML.
#include "bars/toolbars/CustomizeButton.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "core/ZynResourceData.h"
#include "core/ZynXmlDocument.h"

namespace
{
// LoadButtonFromXML turns to this table when the rtc attribute gave no button. Tags have to match
// exactly. A separator has the same class as a button and differs only by the style it is given
// later.
struct {
    LPCTSTR element;
    LPCSTR className;
} constexpr ButtonClasses[] = {
    {u"dateTime", "CZynToolbarDateTimeCtrl2"},
    {u"slider", "CZynToolbarSlider"},
    {u"fontComboBox", "CZynToolbarFontCombo"},
    {u"fontSizeComboBox", "CZynToolbarFontSizeCombo"},
    {u"comboBox", "CZynToolbarComboBoxButton"},
    {u"editBoxSpin", "CZynToolbarSpinEditBoxButton"},
    {u"editBox", "CZynToolbarEditBoxButton"},
    {u"colorButton", "CZynColorMenuButton"},
    {u"label", "CZynToolbarLabel"},
    {u"menuButton", "CZynToolbarMenuButton"},
    {u"button", "CZynToolbarButton"},
    {u"separator", "CZynToolbarButton"},
    {u"undoButton", "CZynToolbarUndoButton"},
    {u"colorComboBox", "CZynToolbarColorComboBoxButton"},
};

CZynToolbarButton* CreateButton(const CRuntimeClass* record)
{
    // The cast below relies on this test, since the class name may come from the XML. An unknown
    // name gives a null record and so no button.
    if (!record || !record->IsDerivedFrom(RUNTIME_CLASS(CZynToolbarButton)))
        return nullptr;
    return static_cast<CZynToolbarButton*>(record->CreateObject());
}
}

BOOL CZynToolBar::LoadFromXMLResource(LPCTSTR name)
{
    if (!name)
        return FALSE;
    const CZynResourceData data(name, XmlResourceType);
    // An empty resource fails here, before the bar is changed.
    return data.GetSize() > 0 && LoadFromXMLBuffer(data.GetData(), data.GetSize());
}

BOOL CZynToolBar::LoadOriginalXml(UINT id)
{
    // Zero stands for the bar's own resource; if that is zero too, nothing is loaded.
    if (id == 0)
        id = m_nResourceId;
    return id != 0 && LoadFromXMLResource(MAKEINTRESOURCEW(id));
}

BOOL CZynToolBar::LoadFromXMLBuffer(const void* data, UINT length)
{
    CZynXmlDocument document;
    if (!document.Create() || !document.LoadFromBuffer(data, length))
        return FALSE; // the bar keeps its buttons
    CZynXmlElement parent = document.GetDocumentElement();
    // Under a Toolbar root the buttons are in its ToolbarButtons child. Any other root is taken as
    // the list of buttons itself.
    if (parent.GetTagName() == u"Toolbar") {
        if (const CString name = parent.GetAttribute(u"name"); !name.IsEmpty() && GetSafeHwnd())
            SetWindowText(name);
        parent = parent.FindChildElement(u"ToolbarButtons");
    }

    // As in ReplaceButtons, the copy has to be made before the bar is emptied.
    std::unique_ptr<CCustomizeButton> customize = CopyCustomizeButton();
    RemoveAllButtons();
    const CZynXmlNodeList children = parent.GetChildNodes();
    for (int i = 0; i < children.GetLength(); i++) {
        const CZynXmlElement element = children.GetItem(i);
        CZynToolbarButton* button = element.IsEmpty() ? nullptr : LoadButtonFromXML(element);
        // A button the bar refuses still belongs to this loop and is deleted. Elements that give
        // no button are skipped, and the rest still load.
        if (button && InsertButtonObject(button) < 0)
            delete button;
    }
    RestoreCustomizeButton(std::move(customize));
    return TRUE;
}

CZynToolbarButton* CZynToolBar::LoadButtonFromXML(const CZynXmlElement& element)
{
    const CString tag = element.GetTagName();
    // The rtc attribute wins over the tag: a button element whose rtc is CZynToolbarLabel becomes
    // a label, and without rtc it becomes a CZynToolbarButton.
    CZynToolbarButton* button = CreateButton(CRuntimeClass::FromName(LPCTSTR(element.GetAttribute(u"rtc"))));
    for (const auto& [name, className] : ButtonClasses) {
        if (!button && tag == name)
            button = CreateButton(CRuntimeClass::FromName(className));
    }
    if (!button)
        return nullptr;
    // A separator keeps its width in m_nImage, so the offset further down must leave it alone.
    // With an offset of 40, image 2 of a button becomes 42, but a separator 2 wide stays so.
    const bool isSeparator = tag == u"separator";
    if (isSeparator)
        button->m_nStyle = CZynToolbarButton::Separator;
    // The style is set before this call, so the attributes are read by a button that already is a
    // separator.
    button->LoadFromXML(element);
    // Images count from the bar's first.
    if (!isSeparator && !m_bLocked && button->m_nImage >= 0)
        button->m_nImage += m_nImageOffset;
    const CZynXmlNodeList children = element.GetChildNodes();
    for (int i = 0; i < children.GetLength(); i++) {
        if (const CZynXmlElement child = children.GetItem(i); !child.IsEmpty())
            button->LoadChildFromXML(child);
    }
    return button;
}
