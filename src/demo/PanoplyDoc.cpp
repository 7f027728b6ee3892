#include "demo/PanoplyDoc.h"

IMPLEMENT_DYNCREATE(CPanoplyDoc, CDocument)
