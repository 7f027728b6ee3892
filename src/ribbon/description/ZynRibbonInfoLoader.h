#pragma once
// Reads the description of a ribbon together with the images that it names: from a resource, a file or a text.

#include "core/ZynInfoXmlReader.h"
#include "ribbon/description/ZynRibbonXmlModel.h"

class CZynRibbonInfoLoader : public CZynInfoXmlReader
{
public:
    static constexpr LPCWSTR ResourceType = u"ZYN_RIBBON_XML";

    // The flags are those of CZynRibbonXmlModel::Parts.
    explicit CZynRibbonInfoLoader(CZynRibbonXmlModel* model, DWORD flags = CZynRibbonXmlModel::RibbonBar)
        : CZynInfoXmlReader(model, ResourceType, flags), m_model(*model)
    {
    }

    BOOL ReadFromBuffer(LPCWSTR text) override;

    // An image that can't be found leaves its strip empty; the ribbon is built all the same.
    virtual BOOL LoadImage(CZynXmlImageEntry& entry, BOOL mainButton);
    // The images as they are stored. Those of the application button are one picture each.
    virtual BOOL LoadImageFromResource(const CZynXmlNameValue& resource, CZynImageStrip& images, BOOL mainButton);

private:
    CZynRibbonXmlModel& m_model;
};
