#include "core/ZynUserTool.h"

#include <utility>

#include "core/ZynCommonTools.h"
#include "core/ZynDpiMetrics.h"
#include "core/ZynSystemInfo.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CZynUserTool, CObject, 1 | VERSIONABLE_SCHEMA)

namespace
{

constexpr UINT InternalErrorText = 16008;

void Destroy(HICON& hIcon)
{
    if (HICON hOld = std::exchange(hIcon, nullptr))
        ::DestroyIcon(hOld);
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
    CString strCommand;
    ar >> m_strLabel >> strCommand >> m_strArguments >> m_strInitialDirectory >> m_uiCmdId;
    SetCommand(strCommand);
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
    TCHAR szPath[MAX_PATH];
    DWORD dwLength = ::SearchPathW(nullptr, m_strCommand, nullptr, MAX_PATH, szPath, nullptr);
    return dwLength && dwLength < DWORD(MAX_PATH) ? CString(szPath) : CString();
}

void CZynUserTool::SetCommand(LPCTSTR lpszCommand)
{
    if (m_strCommand == lpszCommand)
        return;
    m_strCommand = lpszCommand;
    DestroyIcons();
    m_hIcon = LoadSmallIcon();
    m_hIconLarge = LoadLargeIcon();
}

// Programs run with their arguments; what isn't one opens in the program that is there for it.
BOOL CZynUserTool::Invoke()
{
    if (m_strCommand.IsEmpty())
        return FALSE;
    CString strProgram = FindCommand();
    if (!strProgram.IsEmpty() && platform::StartProgram(strProgram, m_strArguments, m_strInitialDirectory))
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
    for (HICON* pIcon : {&m_hIcon, &m_hIconLarge, &m_hIconThemed, &m_hIconThemedLarge})
        Destroy(*pIcon);
}

HICON CZynUserTool::LoadIcon(BOOL bLarge)
{
    m_bLastLoadLarge = bLarge;
    BOOL& bDefault = bLarge ? m_bDefaultIconLarge : m_bDefaultIcon;
    bDefault = TRUE;
    CString strPath = FindCommand();
    SHFILEINFO info{};
    if (strPath.IsEmpty() || !::SHGetFileInfoW(strPath, 0, &info, sizeof info,
                                               SHGFI_ICON | SHGFI_SHELLICONSIZE | (bLarge ? 0 : SHGFI_SMALLICON)))
        return nullptr;
    bDefault = FALSE;
    return info.hIcon;
}

HICON CZynUserTool::GetDefaultIcon(CWnd* pWnd, BOOL bLarge)
{
    CString strCommand = m_strCommand;
    strCommand.MakeLower();
    CZynDpiMetrics* pMetrics = CZynCommonTools::GetDpiMetrics(pWnd);
    int nSize = bLarge ? CZynDpiMetrics::Large : CZynDpiMetrics::Small;
    for (LPCTSTR lpszScheme : {u"http://", u"https://", u"ftp://", u"mailto:"}) {
        if (strCommand.Find(lpszScheme) == 0)
            return pMetrics->GetLinkIcon(nSize);
    }
    return pMetrics->GetToolIcon(nSize);
}

void CZynUserTool::DrawToolIcon(CDC* pDC, const CRect& rectImage, BOOL bInvertDefault)
{
    CWnd* pWnd = CZynCommonTools::GetDpiContextWnd();
    CSize size = CZynCommonTools::GetLargeIconSize(pWnd);
    BOOL bLarge = rectImage.Width() >= size.cx && rectImage.Height() >= size.cy;
    if (!bLarge)
        size = CZynCommonTools::GetSmallIconSize(pWnd);
    HICON hIcon = bLarge ? m_hIconLarge : m_hIcon;
    if (CZynVisualManager::GetInstance()->UseThemedIcons()) {
        HICON& hThemed = bLarge ? m_hIconThemedLarge : m_hIconThemed;
        if (!hThemed && hIcon)
            hThemed = CZynCommonTools::CreateGrayIcon(hIcon);
        hIcon = hThemed ? hThemed : m_hIcon;
    }
    if (!hIcon)
        hIcon = GetDefaultIcon(pWnd, bLarge);
    HICON hInverted = nullptr;
    if (bInvertDefault && (bLarge ? m_bDefaultIconLarge : m_bDefaultIcon))
        hInverted = CZynCommonTools::CreateInvertedIcon(hIcon);
    if (!SystemInfo().m_bScaleImages) // then it keeps the size that it was made in
        size = CZynCommonTools::GetIconSize(hIcon);
    CRect rect = rectImage;
    if (rect.Width() >= size.cx && rect.Height() >= size.cy)
        rect = CRect(CPoint(rect.left + (rect.Width() - size.cx) / 2, rect.top + (rect.Height() - size.cy) / 2), size);
    ::DrawIconEx(pDC->GetSafeHdc(), rect.left, rect.top, hInverted ? hInverted : hIcon, rect.Width(), rect.Height(), 0,
                 nullptr, CZynCommonTools::GetDrawIconFlags(pWnd));
    Destroy(hInverted);
}

BOOL CZynUserTool::CopyIconToClipboard()
{
    CWnd* pMainWnd = AfxGetMainWnd();
    CRect rect(CPoint(0, 0), CZynCommonTools::GetSmallIconSize(nullptr));
    CClientDC dcScreen(nullptr);
    CDC dc;
    CBitmap bitmap;
    BOOL bCopied = FALSE;
    if (dc.CreateCompatibleDC(&dcScreen) && bitmap.CreateCompatibleBitmap(&dcScreen, rect.Width(), rect.Height())) {
        CBitmap* pOldBitmap = dc.SelectObject(&bitmap);
        dc.FillRect(rect, &SystemInfo().m_brBarFace);
        DrawToolIcon(&dc, rect);
        dc.SelectObject(pOldBitmap);
        if (::OpenClipboard(AfxGetSafeHwnd(pMainWnd))) {
            bCopied = ::EmptyClipboard() && ::SetClipboardData(CF_BITMAP, bitmap.GetSafeHandle());
            if (bCopied)
                bitmap.Detach(); // the clipboard owns it now
            ::CloseClipboard();
        }
    }
    if (!bCopied)
        AfxMessageBox(InternalErrorText);
    return bCopied;
}
