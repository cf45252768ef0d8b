$KVExportHeader$u_address.sru
forward
global type u_address from userobject
end type
type st_street from statictext within u_address
end type
type sle_street from singlelineedit within u_address
end type
type st_town from statictext within u_address
end type
type sle_town from singlelineedit within u_address
end type
end forward
global type u_address from userobject
integer Width = 1520
integer Height = 224
st_street st_street
sle_street sle_street
st_town st_town
sle_town sle_town
end type
global u_address u_address
on u_address.create
this.st_street=create st_street
this.sle_street=create sle_street
this.st_town=create st_town
this.sle_town=create sle_town
this.Control[]={this.st_street,&
this.sle_street,&
this.st_town,&
this.sle_town}
end on
on u_address.destroy
destroy(this.st_street)
destroy(this.sle_street)
destroy(this.st_town)
destroy(this.sle_town)
end on
type st_street from statictext within u_address
integer Y = 16
integer Width = 320
integer Height = 64
string Text = "&Street:"
end type
type sle_street from singlelineedit within u_address
integer X = 336
integer Width = 1168
integer Height = 88
integer TabOrder = 10
integer Limit = 60
end type
type st_town from statictext within u_address
integer Y = 136
integer Width = 320
integer Height = 64
string Text = "&Town:"
end type
type sle_town from singlelineedit within u_address
integer X = 336
integer Y = 120
integer Width = 1168
integer Height = 88
integer TabOrder = 20
integer Limit = 60
end type
