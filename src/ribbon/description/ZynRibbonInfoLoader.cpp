/*
 * Fills a ribbon model from a text and then loads the images that the text names. The base class
 * parses first, since the image entries and the sizes are known only afterwards; then each entry
 * that the model lists goes through LoadImage. That method fetches the strip with
 * LoadImageFromResource and, if need be, enlarges it for the screen.
 */
#include "ribbon/description/ZynRibbonInfoLoader.h"

#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"

BOOL CZynRibbonInfoLoader::ReadFromBuffer(LPCWSTR text)
{
    if (!CZynInfoXmlReader::ReadFromBuffer(text))
        return FALSE;
    // Taken only after parsing, which may have created the button. It is null for a ribbon without
    // one, and then no entry counts as the button's.
    CZynRibbonMainButtonInfo* button = m_model.m_ribbonBar.m_mainButton.get();
    CZynRibbonXmlModel::ImageList images;
    m_model.GetImages(images);
    for (INT_PTR i = 0; i < images.GetSize(); i++) {
        CZynXmlImageEntry& entry = *images[i];
        const BOOL ofButton = button && (&entry == &button->m_image || &entry == &button->m_tabImage);
        LoadImage(entry, ofButton);
        // With the model's initial sizes, the image of the button gets 27 x 27 and that of its tab
        // 16 x 16.
        if (ofButton && entry.m_images.IsAllSVG()) // drawings have the size that is asked for
            entry.m_images.m_sizeImage =
                &entry == &button->m_image ? m_model.m_sizeMainButtonImage : m_model.m_sizeSmallImage;
    }
    return TRUE;
}

// Where images aren't scaled as they are drawn, that is done here, once.
BOOL CZynRibbonInfoLoader::LoadImage(CZynXmlImageEntry& entry, BOOL mainButton)
{
    CZynImageStrip& images = entry.m_images;
    images.Clear();
    images.EnableRTLMirror(FALSE);
    // An entry without a name and a number has nothing to load, which counts as success.
    if (entry.m_resource.m_strName.IsEmpty() && entry.m_resource.m_nValue == 0)
        return TRUE;
    entry.m_hInstance = m_hResourceModule;
    if (!LoadImageFromResource(entry.m_resource, images, mainButton))
        return FALSE;
    const double scale = CZynSystemInfo::IsPerMonitorDpiAwareV2() ? 1.0 : CZynCommonTools::GetDpiScale(nullptr);
    // Strips are only ever enlarged here: at a scale of 1.5 they grow by half, at 1.0 they stay as
    // they were loaded.
    if (entry.m_bNoScaling || scale <= 1.0)
        return TRUE;
    const COLORREF ground = SystemInfo().m_clrBtnFace;
    if (images.m_nBitsPerPixel < 32)
        images.ConvertTo32Bits(ground);
    // The faded and gray states are made anew once the transparent colour has changed, and before
    // scaling.
    if (images.m_clrTransparent != ground) {
        images.m_clrTransparent = ground;
        images.CreateStateImages(CZynImageStrip::StateFaded);
        images.CreateStateImages(CZynImageStrip::StateGray);
    }
    return images.Scale(scale);
}

BOOL CZynRibbonInfoLoader::LoadImageFromResource(const CZynXmlNameValue& resource, CZynImageStrip& images,
                                                 BOOL mainButton)
{
    constexpr UINT LastResource = 0xFFFF; // a larger number would be taken for a pointer to a name
    if (resource.m_nValue != 0 && resource.m_nValue <= LastResource)
        images.Load(resource.m_nValue, m_hResourceModule);
    // The number goes first. The name is tried if the number is 0, is above 65535 or has loaded
    // nothing.
    if (!images.m_hbmImageWell && !resource.m_strName.IsEmpty())
        images.Load(resource.m_strName, m_hResourceModule);
    if (!images.m_hbmImageWell)
        return FALSE;
    // Drawings are left out here; ReadFromBuffer gives them their size instead.
    if (mainButton && !images.IsAllSVG())
        images.SetSingleImage();
    return TRUE;
}
