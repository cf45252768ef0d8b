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
public function long of_sum (long al_one, ref long al_two);return al_one + al_two
end function
public subroutine of_beep ();beep(1)
end subroutine
