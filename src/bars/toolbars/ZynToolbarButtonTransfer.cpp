// Buttons in streams, XML and drags.
#include <memory>
#include <vector>

#include "app/ZynUserToolsManager.h"
#include "app/ZynWorkspace.h"
#include "bars/toolbars/ButtonList.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "core/ZynCommandManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynObjects.h"
#include "core/ZynStoredData.h"
#include "core/ZynValueScope.h"
#include "core/ZynXmlDocument.h"

BOOL CZynToolbarButton::HasFieldsOf(int version) const
{
    if (m_bDragging || m_bStoreAllFields)
        return TRUE;
    const CZynWorkspace* workspace = GetWorkspace();
    return workspace && (workspace->GetDataVersion() == -1 || workspace->GetDataVersion() >= version);
}

// In another version of the program the images of all bars may lie in other places, so that another command has the
// stored one, or the program has another one for this command. Else it stays: each kind of document may have a toolbar,
// not made yet, with its own image for the command.
static int GetImageOfNow(UINT command, int stored)
{
    if (const CZynUserToolsManager* tools = GetUserToolsManager(); tools && tools->IsToolCommand(command))
        return stored; // it shows its own icon
    BOOL isTaken = FALSE, isOwn = FALSE, isDefined = FALSE;
    const auto compare = [&](UINT id, int image) {
        isOwn |= image == stored && id == command;
        isTaken |= image == stored && id != command;
    };
    const auto compareAll = [&](const CObList& buttons) {
        for (const auto* button : ObjectsOf<CZynToolbarButton>(buttons))
            if (!button->IsSeparator() && !button->m_bUserButton)
                compare(button->m_nID, button->GetImage());
    };
    for (POSITION pos = CZynToolBar::GetAllToolbars().GetHeadPosition(); pos;) {
        const auto* bar = static_cast<CZynToolBar*>(CZynToolBar::GetAllToolbars().GetNext(pos));
        compareAll(bar->m_Buttons);
        // The buttons may have been moved to other bars, and have the images of these.
        compareAll(bar->m_ProgramButtons);
        isDefined |= FindCommand(bar->m_ProgramButtons, command) != nullptr;
        const BOOL hasOwn = bar->m_nResourceId && !bar->m_bLocked;
        int image = bar->m_nImageOffset;
        for (POSITION at = hasOwn ? bar->m_OrigButtons.GetHeadPosition() : nullptr; at;)
            if (const UINT id = static_cast<CZynToolbarButton*>(bar->m_OrigButtons.GetNext(at))->m_nID)
                compare(id, image++);
    }
    return (isTaken || isDefined) && !isOwn ? ::GetCmdImage(command) : stored; // none for a command that is gone
}

void CZynToolbarButton::Serialize(CArchive& archive)
{
    constexpr int visibility = 0x60410;
    CObject::Serialize(archive);
    if (archive.IsStoring()) {
        archive << m_nID << m_nStyle << GetImage() << m_strText << m_bUserButton << m_bNewCommand << m_bText
                << m_bImage;
        if (HasFieldsOf(visibility))
            archive << m_bVisible;
        return;
    }
    int stored;
    archive >> m_nID >> m_nStyle >> stored >> m_strText >> m_bUserButton >> m_bNewCommand >> m_bText >> m_bImage;
    if (HasFieldsOf(visibility))
        archive >> m_bVisible;
    m_bUserButton = m_bUserButton && stored >= 0; // without an image it changes with each SetImage
    // Menus are read once more as their document opens, when its toolbar is there.
    const BOOL isOfNow = m_bDragging || m_bStoreAllFields;
    const BOOL mayDiffer = !isOfNow && !m_bUserButton && stored >= 0 && !IsSeparator() && HasCommand();
    const int image = mayDiffer ? GetImageOfNow(m_nID, stored) : stored;
    SetImage(image);
    if (!m_bImage && m_strText.IsEmpty() && image != stored)
        m_strText = CZynCommonTools::LoadTooltipText(m_nID);
}

// Only buttons, and each of them once: a stream could name any class, or a button that has its place already.
void CZynToolbarButton::ReadList(CArchive& archive, CObList& buttons)
{
    for (DWORD_PTR count = archive.ReadCount(sizeof(WORD)); count > 0; count--)
        buttons.AddTail(ReadNewObject(archive, RUNTIME_CLASS(CZynToolbarButton)).release());
}

// --- Classes that can't be stored

CZynToolbarButton* GetStandIn(CZynToolbarButton* button, ButtonList& standIns)
{
    if (button->IsSerializable() || !button->HasCommand())
        return button;
    auto* standIn = new CZynToolbarButton;
    standIn->CopyFrom(*button);
    standIn->m_nStyle |= StandIn;
    standIns.m_buttons.AddTail(standIn);
    return standIn;
}

// The user may have moved it from another bar, or the first one may hold what other settings made of it.
std::unique_ptr<CZynToolbarButton> MakeOwnButton(const CZynToolbarButton& standIn, const CZynToolBar* first)
{
    if (!(standIn.m_nStyle & StandIn))
        return nullptr;
    std::vector<const CZynToolBar*> bars;
    if (first)
        bars.push_back(first);
    for (POSITION pos = CZynToolBar::GetAllToolbars().GetHeadPosition(); pos;)
        bars.push_back(static_cast<CZynToolBar*>(CZynToolBar::GetAllToolbars().GetNext(pos)));
    for (const CZynToolBar* bar : bars) {
        for (const CObList* buttons : {&bar->m_Buttons, &bar->m_OrigResetButtons}) {
            const CZynToolbarButton* button = FindCommand(*buttons, standIn.m_nID);
            if (auto copy = button && !button->IsSerializable() ? Copy(*button) : nullptr) {
                CopyLook(standIn, *copy);
                return copy;
            }
        }
    }
    return nullptr;
}

// --- Drags

CLIPFORMAT CZynToolbarButton::GetClipboardFormat()
{
    static CLIPFORMAT format = 0;
    if (!format) {
        CString name = m_strClipboardFormat;
        if (name.IsEmpty())
            name.Format(u"ZylToolbarButton%lx", ::GetCurrentProcessId()); // buttons of other programs mean nothing here
        format = CLIPFORMAT(::RegisterClipboardFormatW(name));
    }
    return format;
}

BOOL CZynToolbarButton::PrepareDrag(COleDataSource& source)
{
    if (!CanBeDragged())
        return TRUE;
    ButtonList standIns;
    CZynToolbarButton* stored = GetStandIn(this, standIns);
    CZynValueScope dragging(stored->m_bDragging, TRUE);
    CSharedFile file(GMEM_DDESHARE | GMEM_MOVEABLE, 4096);
    try {
        CArchive archive(&file, CArchive::store, 4096);
        archive.WriteClass(stored->GetRuntimeClass());
        stored->Serialize(archive);
        archive.Close();
    } catch (CException* error) {
        error->Delete();
        return FALSE;
    }
    source.CacheGlobalData(GetClipboardFormat(), file.Detach());
    return TRUE;
}

CZynToolbarButton* CZynToolbarButton::CreateFromOleData(COleDataObject* data)
{
    std::unique_ptr<CFile> file(data ? data->GetFileData(GetClipboardFormat()) : nullptr);
    if (!file)
        return nullptr;
    std::unique_ptr<CZynToolbarButton> button;
    try {
        CArchive archive(file.get(), CArchive::load, 4096);
        const CRuntimeClass* record = archive.ReadClass();
        if (record && record->IsDerivedFrom(RUNTIME_CLASS(CZynToolbarButton)))
            button.reset(static_cast<CZynToolbarButton*>(record->CreateObject()));
        if (button) {
            CZynValueScope dragging(button->m_bDragging, TRUE);
            button->Serialize(archive);
        }
        archive.Close();
    } catch (CException* error) {
        error->Delete();
        return nullptr;
    }
    if (button && button->m_nStyle & StandIn)
        button = MakeOwnButton(*button);
    return button.release();
}

// --- XML

void CZynToolbarButton::WriteXML(CZynXmlDocument& document, CZynXmlElement& parent, LPCTSTR name)
{
    CZynXmlElement element = document.CreateElement(name);
    if (CString text = GetXMLText(); !text.IsEmpty())
        element.SetText(text);
    SaveToXML(element);
    SaveChildrenToXML(document, element);
    parent.AppendChild(element);
}

void CZynToolbarButton::SaveToXML(CZynXmlElement& element)
{
    if (IsSeparator())
        return;
    if (m_nID != 0)
        element.SetAttribute(u"id", COleVariant(LONG(m_nID)));
    if (!m_strText.IsEmpty())
        element.SetAttribute(u"text", COleVariant(m_strText));
    if (m_nImage >= 0)
        element.SetAttribute(u"image", COleVariant(LONG(m_nImage)));
    if (CString category; CZynToolBar::m_mapCommandCategories.Lookup(m_nID, category))
        element.SetAttribute(u"category", COleVariant(category));
}

void CZynToolbarButton::LoadFromXML(const CZynXmlElement& element)
{
    m_nID = UINT(element.GetAttributeLong(u"id"));
    m_strText = element.GetAttribute(u"text");
    if (!m_strText.IsEmpty())
        m_bText = TRUE;
    m_nImage = element.GetAttributeLong(u"image", NoImage);
    if (m_nImage >= 0)
        m_bImage = TRUE;
    if (CString category = element.GetAttribute(u"category"); HasCommand() && !category.IsEmpty())
        CZynToolBar::m_mapCommandCategories[m_nID] = category;
}
