$KVExportHeader$app.sra
forward
global type app from application
end type
global transaction sqlca
end forward
global type app from application
end type
global app app
event open;Open(w_small)
end event
