/*
 * Lets MFC create the document by its class and greys its saving commands.
 */
#include "demo/PanoplyDoc.h"

IMPLEMENT_DYNCREATE(CPanoplyDoc, CDocument)

BEGIN_MESSAGE_MAP(CPanoplyDoc, CDocument)
ON_UPDATE_COMMAND_UI(ID_FILE_SAVE, &CPanoplyDoc::OnUpdateFileCommand)
ON_UPDATE_COMMAND_UI(ID_FILE_SAVE_AS, &CPanoplyDoc::OnUpdateFileCommand)
END_MESSAGE_MAP()
