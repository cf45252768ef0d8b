$KVExportHeader$u_button.sru
forward
global type u_button from commandbutton
end type
end forward
global type u_button from commandbutton
string Text = "Press"
end type
global u_button u_button
on u_button.create
end on
on u_button.destroy
end on
