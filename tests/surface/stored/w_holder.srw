$KVExportHeader$w_holder.srw
forward
global type w_holder from window
end type
type u_1 from u_panel within w_holder
end type
type str_place from structure within w_holder
end type
end forward
global type w_holder from window
integer Width = 1375
integer Height = 901
u_1 u_1
end type
global w_holder w_holder
// Counts what it shows.
type variables
integer ii_shown
end variables
on w_holder.create
this.u_1=create u_1
this.Control[]={this.u_1}
end on
on w_holder.destroy
destroy(this.u_1)
end on
event open;ii_shown = 1
end event
public function integer of_shown ();return ii_shown
end function
type str_place from structure
long row
string name
end type
type u_1 from u_panel within w_holder
integer X = 33
end type
on u_1.destroy
call u_panel::destroy
end on
