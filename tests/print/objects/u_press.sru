$KVExportHeader$u_press.sru
forward
global type u_press from commandbutton
end type
end forward
global type u_press from commandbutton
integer Width = 400
integer Height = 100
string Text = "&Press here"
end type
global u_press u_press
event clicked;beep(1)
end event
