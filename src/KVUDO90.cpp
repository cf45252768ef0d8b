/*
 * Builds the table in which a host can look up functions of the library by number or by name. Rows
 * hold plain function pointers of one common type, so whoever takes one out has to know its real
 * signature.
 */
#include "KVUDO90.h"

#include "print/PrintRun.h"

// EXPORT(420, PW_Print) becomes a row with 420, the text "PW_Print" and its address. The cast
// loses the signature, and the pointer must be cast back to the right type before it is called.
#define EXPORT(ordinal, function)                                                                            \
    {                                                                                                        \
        ordinal, #function, reinterpret_cast<void (*)()>(&function)                                          \
    }

// Numbered rows come first, in rising order; those with 0 can be told apart by name only. The
// empty row at the end has a null name, at which a search stops, so new rows go before it.
ExportedFunction const KVUDO90_Exports[] = {
    EXPORT(1, WEP),
    EXPORT(27, KVWS_CreatePaintSurface),
    EXPORT(28, KVWS_SurfaceProc),
    EXPORT(30, KVWS_GroupSave),
    EXPORT(41, KVWS_ScriptInvoke),
    EXPORT(61, KVWS_GetMainObjectSize),
    EXPORT(63, KVWS_ObjectSubClass),
    EXPORT(65, KVWS_ObjectControlDelete),
    EXPORT(67, KVWS_SelectObject),
    EXPORT(68, KVWS_ObjectInitFonts),
    EXPORT(70, KVWS_RightMouse),
    EXPORT(77, KVWS_SetGSStyle),
    EXPORT(86, KVWS_UtilSelectObject),
    EXPORT(88, KVWS_UtilSetCurrentAlign),
    EXPORT(93, KVWS_UtilStatusReset),
    EXPORT(94, KVWS_UtilSetCaption),
    EXPORT(111, KVWS_DlgTBProc),
    EXPORT(122, KVWS_UtilSelectOLE),
    EXPORT(128, KVWS_UtilObjectParent),
    EXPORT(205, PU_MainStyleProc),
    EXPORT(209, PU_UtilGetDLLNameProc),
    EXPORT(210, PU_UtilGetDLLName),
    EXPORT(213, PU_MainNewStdProc),
    EXPORT(219, PU_MainCompNextChar),
    EXPORT(327, PF_UtilCompileNextChar),
    EXPORT(418, PW_PrtQuitProc),
    EXPORT(420, PW_Print),
    EXPORT(421, PW_DoPrintReport),
    EXPORT(422, PW_PrintLibrary),
    EXPORT(429, PW_PrintLibDirEnum),
    EXPORT(600, KV_WndProc),
    EXPORT(601, KV_DialogBoxProc),
    EXPORT(602, KV_PropertyPageProc),
    EXPORT(603, KVWS_Create),
    EXPORT(700, KVWS_FunctionCompare),
    EXPORT(0, KVWS_SubOLENotify),
    EXPORT(0, KVWS_DlgOptionsProc),
    EXPORT(0, KVWS_DlgPrefixesProc),
    EXPORT(0, KVWS_DlgCLDebugProc),
    EXPORT(0, KVWS_DlgVerObjectNameCallBack),
    {},
};

#undef EXPORT
