#include "platform/mfc/GdiObjects.h"

#include "platform/gdi/Icons.h"
#include "platform/mfc/State.h"
#include "platform/system/Modules.h"

IMPLEMENT_DYNCREATE(CGdiObject, CObject)
IMPLEMENT_DYNCREATE(CPen, CGdiObject)
IMPLEMENT_DYNCREATE(CBrush, CGdiObject)
IMPLEMENT_DYNCREATE(CFont, CGdiObject)
IMPLEMENT_DYNCREATE(CBitmap, CGdiObject)
IMPLEMENT_DYNCREATE(CRgn, CGdiObject)
IMPLEMENT_DYNCREATE(CPalette, CGdiObject)

namespace
{

const CRuntimeClass* ClassOf(HGDIOBJ object)
{
    switch (GetObjectType(object)) {
    case OBJ_PEN:
    case OBJ_EXTPEN: return RUNTIME_CLASS(CPen);
    case OBJ_BRUSH: return RUNTIME_CLASS(CBrush);
    case OBJ_FONT: return RUNTIME_CLASS(CFont);
    case OBJ_BITMAP: return RUNTIME_CLASS(CBitmap);
    case OBJ_REGION: return RUNTIME_CLASS(CRgn);
    case OBJ_PAL: return RUNTIME_CLASS(CPalette);
    default: return nullptr;
    }
}

}

CGdiObject* CGdiObject::FromHandle(HGDIOBJ hObject)
{
    return FromHandle(hObject, RUNTIME_CLASS(CGdiObject));
}

CGdiObject* CGdiObject::FromHandle(HGDIOBJ hObject, const CRuntimeClass* pClass)
{
    return AfxGetThreadState()->m_gdiObjects.FindOrMake(hObject, [&] {
        const CRuntimeClass* actual = ClassOf(hObject);
        auto* object = static_cast<CGdiObject*>((actual ? actual : pClass)->CreateObject());
        object->m_hObject = hObject;
        return object;
    });
}

void CGdiObject::DeleteTempMap()
{
    AfxGetThreadState()->m_gdiObjects.DeleteTemporaries([](CGdiObject& object) { object.m_hObject = nullptr; });
}

BOOL CGdiObject::Attach(HGDIOBJ hObject)
{
    if (!hObject)
        return FALSE;
    if (m_hObject)
        DeleteObject();
    m_hObject = hObject;
    AfxGetThreadState()->m_gdiObjects.Attach(hObject, this);
    return TRUE;
}

HGDIOBJ CGdiObject::Detach()
{
    HGDIOBJ object = m_hObject;
    if (object)
        AfxGetThreadState()->m_gdiObjects.Detach(object);
    m_hObject = nullptr;
    return object;
}

BOOL CGdiObject::DeleteObject()
{
    return m_hObject && ::DeleteObject(Detach());
}

BOOL CBrush::CreatePatternBrush(CBitmap* pBitmap)
{
    return Attach(::CreatePatternBrush(*pBitmap));
}

BOOL CFont::CreateFont(int nHeight, int nWidth, int nEscapement, int nOrientation, int nWeight, BYTE bItalic,
                       BYTE bUnderline, BYTE cStrikeOut, BYTE nCharSet, BYTE nOutPrecision, BYTE nClipPrecision,
                       BYTE nQuality, BYTE nPitchAndFamily, LPCTSTR lpszFacename)
{
    LOGFONT font{nHeight,    nWidth,   nEscapement,   nOrientation,   nWeight,  bItalic,         bUnderline,
                 cStrikeOut, nCharSet, nOutPrecision, nClipPrecision, nQuality, nPitchAndFamily, {}};
    if (lpszFacename)
        lstrcpynW(font.lfFaceName, lpszFacename, LF_FACESIZE);
    return CreateFontIndirect(&font);
}

BOOL CFont::CreatePointFont(int nPointSize, LPCTSTR lpszFaceName, CDC* pDC)
{
    LOGFONT font{};
    font.lfHeight = nPointSize;
    font.lfCharSet = DEFAULT_CHARSET;
    lstrcpynW(font.lfFaceName, lpszFaceName, LF_FACESIZE);
    return CreatePointFontIndirect(&font, pDC);
}

BOOL CFont::CreatePointFontIndirect(const LOGFONT* lpLogFont, CDC* pDC)
{
    HDC dc = pDC ? pDC->m_hAttribDC : GetDC(nullptr);
    POINT size{0, MulDiv(GetDeviceCaps(dc, LOGPIXELSY), lpLogFont->lfHeight, 720)};
    POINT origin{};
    DPtoLP(dc, &size, 1);
    DPtoLP(dc, &origin, 1);
    if (!pDC)
        ReleaseDC(nullptr, dc);

    LOGFONT font = *lpLogFont;
    font.lfHeight = -std::abs(size.y - origin.y);
    return CreateFontIndirect(&font);
}

BOOL CBitmap::LoadBitmap(LPCTSTR lpszResourceName)
{
    return Attach(::LoadBitmapW(AfxFindResourceHandle(lpszResourceName, RT_BITMAP), lpszResourceName));
}

BOOL CBitmap::LoadOEMBitmap(UINT nIDBitmap)
{
    return Attach(::LoadBitmapW(nullptr, MAKEINTRESOURCEW(nIDBitmap)));
}

BOOL CBitmap::CreateCompatibleBitmap(CDC* pDC, int nWidth, int nHeight)
{
    return Attach(::CreateCompatibleBitmap(pDC->m_hDC, nWidth, nHeight));
}

BOOL CRgn::CreateFromPath(CDC* pDC)
{
    return Attach(::PathToRegion(pDC->m_hDC));
}

int CRgn::CombineRgn(const CRgn* pRgn1, const CRgn* pRgn2, int nCombineMode)
{
    return ::CombineRgn(*this, pRgn1 ? HRGN(*pRgn1) : nullptr, pRgn2 ? HRGN(*pRgn2) : nullptr, nCombineMode);
}

int CPalette::GetEntryCount() const
{
    WORD count = 0;
    GetObject(sizeof count, &count);
    return count;
}
