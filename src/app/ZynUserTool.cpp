#include "app/ZynUserTool.h"

#include <utility>

#include "core/TranslatedText.h"
#include "core/ZynClipboard.h"
#include "core/ZynCommonTools.h"
#include "core/ZynDpiMetrics.h"
#include "core/ZynSystemInfo.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CZynUserTool, CObject, 1 | VERSIONABLE_SCHEMA)

namespace
{

constexpr UINT InternalErrorText = 16008;

void Destroy(HICON& icon)
{
    if (HICON old = std::exchange(icon, nullptr))
        ::DestroyIcon(old);
}

}

CZynUserTool::~CZynUserTool()
{
    CZynUserTool::DestroyIcons();
}

void CZynUserTool::Serialize(CArchive& ar)
{
    CObject::Serialize(ar);
    if (ar.IsStoring()) {
        ar << m_strLabel << m_strCommand << m_strArguments << m_strInitialDirectory << m_uiCmdId;
        return;
    }
    CString command;
    ar >> m_strLabel >> command >> m_strArguments >> m_strInitialDirectory >> m_uiCmdId;
    SetCommand(command);
}

void CZynUserTool::CopyFrom(const CZynUserTool& src)
{
    DestroyIcons();
    m_uiCmdId = src.m_uiCmdId;
    m_bDefaultIcon = src.m_bDefaultIcon;
    m_bDefaultIconLarge = src.m_bDefaultIconLarge;
    m_hIcon = src.m_bDefaultIcon || !src.m_hIcon ? src.m_hIcon : ::CopyIcon(src.m_hIcon);
    m_hIconLarge = src.m_bDefaultIconLarge || !src.m_hIconLarge ? src.m_hIconLarge : ::CopyIcon(src.m_hIconLarge);
    m_strLabel = src.m_strLabel;
    m_strArguments = src.m_strArguments;
    m_strInitialDirectory = src.m_strInitialDirectory;
    m_strCommand = src.m_strCommand;
}

// --- Command

CString CZynUserTool::FindCommand() const
{
    if (m_strCommand.FindOneOf(u"\\/:") >= 0)
        return m_strCommand;
    TCHAR path[MAX_PATH];
    DWORD length = ::SearchPathW(nullptr, m_strCommand, nullptr, MAX_PATH, path, nullptr);
    return length && length < DWORD(MAX_PATH) ? CString(path) : CString();
}

void CZynUserTool::SetCommand(LPCTSTR command)
{
    if (m_strCommand == command)
        return;
    m_strCommand = command;
    DestroyIcons();
    m_hIcon = LoadSmallIcon();
    m_hIconLarge = LoadLargeIcon();
}

// Programs run with their arguments; what isn't one opens in the program that is there for it.
BOOL CZynUserTool::Invoke()
{
    if (m_strCommand.IsEmpty())
        return FALSE;
    CString program = FindCommand();
    if (!program.IsEmpty() && platform::StartProgram(program, m_strArguments, m_strInitialDirectory))
        return TRUE;
    constexpr INT_PTR LastError = 32;
    return INT_PTR(::ShellExecuteW(AfxGetSafeHwnd(AfxGetMainWnd()), nullptr, m_strCommand, m_strArguments,
                                   m_strInitialDirectory, SW_SHOWNORMAL)) > LastError;
}

// --- Icons

void CZynUserTool::DestroyIcons()
{
    if (m_bDefaultIcon)
        m_hIcon = nullptr;
    if (m_bDefaultIconLarge)
        m_hIconLarge = nullptr;
    for (HICON* icon : {&m_hIcon, &m_hIconLarge, &m_hIconThemed, &m_hIconThemedLarge})
        Destroy(*icon);
}

HICON CZynUserTool::LoadIcon(BOOL large)
{
    m_bLastLoadLarge = large;
    BOOL& isDefault = large ? m_bDefaultIconLarge : m_bDefaultIcon;
    isDefault = TRUE;
    CString path = FindCommand();
    SHFILEINFO info{};
    if (path.IsEmpty() || !::SHGetFileInfoW(path, 0, &info, sizeof info,
                                            SHGFI_ICON | SHGFI_SHELLICONSIZE | (large ? 0 : SHGFI_SMALLICON)))
        return nullptr;
    isDefault = FALSE;
    return info.hIcon;
}

HICON CZynUserTool::GetDefaultIcon(CWnd* window, BOOL large)
{
    CString command = m_strCommand;
    command.MakeLower();
    CZynDpiMetrics* metrics = CZynCommonTools::GetDpiMetrics(window);
    int size = large ? CZynDpiMetrics::Large : CZynDpiMetrics::Small;
    for (LPCTSTR scheme : {u"http://", u"https://", u"ftp://", u"mailto:"}) {
        if (command.Find(scheme) == 0)
            return metrics->GetLinkIcon(size);
    }
    return metrics->GetToolIcon(size);
}

void CZynUserTool::DrawToolIcon(CDC* dc, const CRect& imageRect, BOOL invertDefault)
{
    CWnd* window = CZynCommonTools::GetDpiContextWnd();
    CSize size = CZynCommonTools::GetLargeIconSize(window);
    BOOL large = imageRect.Width() >= size.cx && imageRect.Height() >= size.cy;
    if (!large)
        size = CZynCommonTools::GetSmallIconSize(window);
    HICON icon = large ? m_hIconLarge : m_hIcon;
    if (Theme().UseThemedIcons()) {
        HICON& themed = large ? m_hIconThemedLarge : m_hIconThemed;
        if (!themed && icon)
            themed = CZynCommonTools::CreateGrayIcon(icon);
        icon = themed ? themed : m_hIcon;
    }
    if (!icon)
        icon = GetDefaultIcon(window, large);
    HICON inverted = nullptr;
    if (invertDefault && (large ? m_bDefaultIconLarge : m_bDefaultIcon))
        inverted = CZynCommonTools::CreateInvertedIcon(icon);
    if (!SystemInfo().m_bScaleImages) // then it keeps the size that it was made in
        size = CZynCommonTools::GetIconSize(icon);
    CRect rect = imageRect;
    if (rect.Width() >= size.cx && rect.Height() >= size.cy)
        rect = CRect(CPoint(rect.left + (rect.Width() - size.cx) / 2, rect.top + (rect.Height() - size.cy) / 2), size);
    ::DrawIconEx(dc->GetSafeHdc(), rect.left, rect.top, inverted ? inverted : icon, rect.Width(), rect.Height(), 0,
                 nullptr, CZynCommonTools::GetDrawIconFlags(window));
    Destroy(inverted);
}

BOOL CZynUserTool::CopyIconToClipboard()
{
    CWnd* mainWnd = AfxGetMainWnd();
    CRect rect(CPoint(0, 0), CZynCommonTools::GetSmallIconSize(nullptr));
    CClientDC screenDC(nullptr);
    CDC dc;
    CBitmap bitmap;
    BOOL copied = FALSE;
    if (dc.CreateCompatibleDC(&screenDC) && bitmap.CreateCompatibleBitmap(&screenDC, rect.Width(), rect.Height())) {
        CBitmap* oldBitmap = dc.SelectObject(&bitmap);
        dc.FillRect(rect, &SystemInfo().m_brBarFace);
        DrawToolIcon(&dc, rect);
        dc.SelectObject(oldBitmap);
        copied = CZynClipboard(AfxGetSafeHwnd(mainWnd)).PutBitmap(HBITMAP(bitmap.GetSafeHandle()));
        if (copied)
            bitmap.Detach();
    }
    if (!copied)
        AfxMessageBox(LoadTranslatedText(InternalErrorText));
    return copied;
}
