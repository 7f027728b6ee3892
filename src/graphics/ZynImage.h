#pragma once
// A picture: where its pixels come from, how large it is wanted and how its colours are changed.

#include "graphics/ZynColor.h"
#include "graphics/ZynGraphicsResource.h"
#include "graphics/ZynPoint.h"

class CZynImage : public CZynGraphicsResource
{
public:
    // Without a type the resources "SVG", "PNG" and bitmap of that id are tried.
    CZynImage(UINT resourceId = 0, LPCTSTR resourceType = nullptr, BOOL scaleToDpi = FALSE,
              BOOL invertLightness = FALSE);
    explicit CZynImage(HBITMAP bitmap, BOOL ignoreAlpha = FALSE, BOOL own = FALSE);
    explicit CZynImage(HICON icon, BOOL own = FALSE);
    CZynImage(const CZynImage& other);
    ~CZynImage() override;
    CZynImage& operator=(const CZynImage& other);

    virtual BOOL IsEmpty() const;

    void SetResource(UINT id, LPCTSTR type = nullptr, BOOL invertLightness = FALSE, HINSTANCE module = nullptr);
    void SetPath(const CString& path, BOOL invertLightness = FALSE);
    // An encoded picture. Without a copy the bytes stay the caller's, who keeps them as long as the image lives.
    void SetBuffer(const BYTE* data, UINT length, BOOL copy = TRUE, BOOL invertLightness = FALSE);
    void SetSize(const CZynSize& size); // 0: the picture's own
    void SetScaleToDpi(BOOL scale);
    void SetMapTo3DColors(BOOL map);
    void SetInterpolation(int mode) { m_interpolation = mode; } // 0 nearest neighbour, else smooth

    // Of these three the last one holds.
    void MakeDarker(double ratio, BOOL scaleBrightness = FALSE);
    void MakeLighter(double ratio, BOOL scaleBrightness = FALSE);
    void SetLuminance(double value, BOOL scaleBrightness = FALSE);
    void SetColorTheme(const CZynColor& color);
    void SetGrayScale(double strength);
    void ResetEffects();
    BOOL HasEffects() const;

    // As it is drawn, by the given manager or else one that knows the picture; 0 x 0 when there is none.
    CZynSize GetSize(CZynGraphicsManager* manager = nullptr) const;

    void Clear();
    void CopyFrom(const CZynImage& other);
    BOOL IsEqual(const CZynImage& other) const;

    UINT GetResourceId() const { return m_resourceId; }
    LPCTSTR GetResourceType() const { return m_resourceType; }
    HINSTANCE GetResourceModule() const { return m_module; }
    const CString& GetPath() const { return m_path; }
    HICON GetIcon() const { return m_icon; }
    HBITMAP GetBitmap() const { return m_bitmap; }
    BOOL IsAlphaIgnored() const { return m_ignoreAlpha; }
    const BYTE* GetBuffer() const { return m_buffer; }
    UINT GetBufferLength() const { return m_bufferLength; }
    const CZynSize& GetRequestedSize() const { return m_size; }
    BOOL IsScaledToDpi() const { return m_scaleToDpi; }
    BOOL IsMappedTo3DColors() const { return m_mapTo3DColors; }
    BOOL IsLightnessInverted() const { return m_invertLightness; }
    int GetInterpolation() const { return m_interpolation; }
    // Up to 1 darkens by it, 1 to 2 lightens by the part above 1, above 2 sets the lightness to the part above 2.
    double GetLightRatio() const { return m_lightRatio; }
    BOOL IsBrightnessScaled() const { return m_scaleBrightness; }
    const CZynColor& GetColorTheme() const { return m_colorTheme; }
    double GetGrayScale() const { return m_grayScale; }

private:
    void SetLightRatio(double ratio, BOOL scaleBrightness);
    void ReleaseSource();
    void DropMade();

    UINT m_resourceId = 0;
    LPCTSTR m_resourceType = nullptr;
    HINSTANCE m_module = nullptr;
    CString m_path;
    HICON m_icon = nullptr;
    HBITMAP m_bitmap = nullptr;
    BOOL m_ignoreAlpha = FALSE;
    BOOL m_ownsHandles = FALSE;
    std::shared_ptr<const std::vector<BYTE>> m_ownBuffer;
    const BYTE* m_buffer = nullptr;
    UINT m_bufferLength = 0;

    CZynSize m_size;
    BOOL m_scaleToDpi = FALSE;
    BOOL m_mapTo3DColors = FALSE;
    BOOL m_invertLightness = FALSE;
    int m_interpolation = 2;
    double m_lightRatio = 1;
    BOOL m_scaleBrightness = FALSE;
    CZynColor m_colorTheme;
    double m_grayScale = 0;
};
