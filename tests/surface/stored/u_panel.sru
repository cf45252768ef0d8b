$KVExportHeader$u_panel.sru
forward
global type u_panel from userobject
end type
type st_1 from statictext within u_panel
end type
end forward
global type u_panel from userobject
integer Width = 800
boolean Border = true
st_1 st_1
end type
global u_panel u_panel
on u_panel.create
this.st_1=create st_1
this.Control[]={this.st_1}
end on
on u_panel.destroy
destroy(this.st_1)
end on
type st_1 from statictext within u_panel
string Text = "Panel"
Alignment Alignment = Center!
end type
