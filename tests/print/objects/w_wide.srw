$KVExportHeader$w_wide.srw
forward
global type w_wide from window
end type
type st_above from statictext within w_wide
end type
type st_below from statictext within w_wide
end type
type st_long from statictext within w_wide
end type
end forward
global type w_wide from window
integer Width = 1000
integer Height = 600
st_above st_above
st_below st_below
st_long st_long
end type
global w_wide w_wide
on w_wide.create
this.st_above=create st_above
this.st_below=create st_below
this.st_long=create st_long
this.Control[]={this.st_above,&
this.st_below,&
this.st_long}
end on
on w_wide.destroy
destroy(this.st_above)
destroy(this.st_below)
destroy(this.st_long)
end on
type st_above from statictext within w_wide
integer X = 40
integer Y = -400
integer Width = 300
integer Height = 200
string Text = "Far above"
end type
type st_below from statictext within w_wide
integer X = 40
integer Y = 9000
integer Width = 300
integer Height = 200
string Text = "Far below"
end type
type st_long from statictext within w_wide
integer X = 40
integer Y = 40
integer Width = 300
integer Height = 200
string Text = "This text is longer than its field."
end type
