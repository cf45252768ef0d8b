$KVExportHeader$app.sra
forward
global type app from application
end type
global transaction sqlca
end forward
global type app from application
end type
global app app
type prototypes
subroutine Sleep(long al_ms) library "clock"
end prototypes
type variables
long il_open
end variables
event open;Open(w_small)
Open(w_missing)
end event
