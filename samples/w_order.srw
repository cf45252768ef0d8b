$KVExportHeader$w_order.srw
forward
global type w_order from w_dialog
end type
type st_customer from statictext within w_order
end type
type sle_customer from singlelineedit within w_order
end type
type st_article from statictext within w_order
end type
type ddlb_article from dropdownlistbox within w_order
end type
type st_pieces from statictext within w_order
end type
type em_pieces from editmask within w_order
end type
type tab_addresses from tab within w_order
end type
type tabpage_delivery from userobject within tab_addresses
end type
type uo_delivery from u_address within tabpage_delivery
end type
type tabpage_delivery from userobject within tab_addresses
uo_delivery uo_delivery
end type
type tabpage_invoice from userobject within tab_addresses
end type
type uo_invoice from u_address within tabpage_invoice
end type
type tabpage_invoice from userobject within tab_addresses
uo_invoice uo_invoice
end type
type tab_addresses from tab within w_order
tabpage_delivery tabpage_delivery
tabpage_invoice tabpage_invoice
end type
type st_day from statictext within w_order
end type
type em_day from editmask within w_order
end type
type rb_post from radiobutton within w_order
end type
type rb_fetch from radiobutton within w_order
end type
type gb_delivery from groupbox within w_order
end type
type st_remarks from statictext within w_order
end type
type mle_remarks from multilineedit within w_order
end type
type cbx_gift from checkbox within w_order
end type
end forward
global type w_order from w_dialog
integer Width = 1760
integer Height = 1808
string Title = "Order"
st_customer st_customer
sle_customer sle_customer
st_article st_article
ddlb_article ddlb_article
st_pieces st_pieces
em_pieces em_pieces
tab_addresses tab_addresses
st_day st_day
em_day em_day
rb_post rb_post
rb_fetch rb_fetch
gb_delivery gb_delivery
st_remarks st_remarks
mle_remarks mle_remarks
cbx_gift cbx_gift
end type
global w_order w_order
type variables
long il_price = 3
end variables
on w_order.create
int iCurrent
call super::create
this.st_customer=create st_customer
this.sle_customer=create sle_customer
this.st_article=create st_article
this.ddlb_article=create ddlb_article
this.st_pieces=create st_pieces
this.em_pieces=create em_pieces
this.tab_addresses=create tab_addresses
this.st_day=create st_day
this.em_day=create em_day
this.rb_post=create rb_post
this.rb_fetch=create rb_fetch
this.gb_delivery=create gb_delivery
this.st_remarks=create st_remarks
this.mle_remarks=create mle_remarks
this.cbx_gift=create cbx_gift
iCurrent=UpperBound(this.Control)
this.Control[iCurrent+1]=this.st_customer
this.Control[iCurrent+2]=this.sle_customer
this.Control[iCurrent+3]=this.st_article
this.Control[iCurrent+4]=this.ddlb_article
this.Control[iCurrent+5]=this.st_pieces
this.Control[iCurrent+6]=this.em_pieces
this.Control[iCurrent+7]=this.tab_addresses
this.Control[iCurrent+8]=this.st_day
this.Control[iCurrent+9]=this.em_day
this.Control[iCurrent+10]=this.rb_post
this.Control[iCurrent+11]=this.rb_fetch
this.Control[iCurrent+12]=this.gb_delivery
this.Control[iCurrent+13]=this.st_remarks
this.Control[iCurrent+14]=this.mle_remarks
this.Control[iCurrent+15]=this.cbx_gift
end on
on w_order.destroy
call super::destroy
destroy(this.st_customer)
destroy(this.sle_customer)
destroy(this.st_article)
destroy(this.ddlb_article)
destroy(this.st_pieces)
destroy(this.em_pieces)
destroy(this.tab_addresses)
destroy(this.st_day)
destroy(this.em_day)
destroy(this.rb_post)
destroy(this.rb_fetch)
destroy(this.gb_delivery)
destroy(this.st_remarks)
destroy(this.mle_remarks)
destroy(this.cbx_gift)
end on
public function long of_total (long al_pieces);return al_pieces * il_price
end function
type cb_ok from w_dialog`cb_ok within w_order
integer X = 896
integer Y = 1504
integer TabOrder = 100
end type
type cb_cancel from w_dialog`cb_cancel within w_order
integer X = 1296
integer Y = 1504
integer TabOrder = 110
end type
type st_customer from statictext within w_order
integer X = 64
integer Y = 80
integer Width = 336
integer Height = 64
string Text = "&Customer:"
end type
type sle_customer from singlelineedit within w_order
integer X = 416
integer Y = 64
integer Width = 1240
integer Height = 88
integer TabOrder = 10
integer Limit = 60
end type
type st_article from statictext within w_order
integer X = 64
integer Y = 200
integer Width = 336
integer Height = 64
string Text = "&Article:"
end type
type ddlb_article from dropdownlistbox within w_order
integer X = 416
integer Y = 184
integer Width = 720
integer Height = 440
integer TabOrder = 20
string Item[] = {"Apples","Cherries","Pears","Plums"}
end type
type st_pieces from statictext within w_order
integer X = 1200
integer Y = 200
integer Width = 240
integer Height = 64
string Text = "&Pieces:"
end type
type em_pieces from editmask within w_order
integer X = 1456
integer Y = 184
integer Width = 200
integer Height = 88
integer TabOrder = 30
string Text = "1"
Alignment Alignment = Right!
MaskDataType MaskDataType = NumericMask!
string Mask = "###"
end type
type tab_addresses from tab within w_order
integer X = 64
integer Y = 304
integer Width = 1592
integer Height = 392
integer TabOrder = 40
tabpage_delivery tabpage_delivery
tabpage_invoice tabpage_invoice
end type
on tab_addresses.create
this.tabpage_delivery=create tabpage_delivery
this.tabpage_invoice=create tabpage_invoice
this.Control[]={this.tabpage_delivery,&
this.tabpage_invoice}
end on
on tab_addresses.destroy
destroy(this.tabpage_delivery)
destroy(this.tabpage_invoice)
end on
type tabpage_delivery from userobject within tab_addresses
integer X = 8
integer Y = 92
integer Width = 1576
integer Height = 292
string Text = "Deliver to"
uo_delivery uo_delivery
end type
on tabpage_delivery.create
this.uo_delivery=create uo_delivery
this.Control[]={this.uo_delivery}
end on
on tabpage_delivery.destroy
destroy(this.uo_delivery)
end on
type uo_delivery from u_address within tabpage_delivery
integer X = 32
integer Y = 32
integer TabOrder = 10
end type
on uo_delivery.destroy
call u_address::destroy
end on
type tabpage_invoice from userobject within tab_addresses
integer X = 8
integer Y = 92
integer Width = 1576
integer Height = 292
string Text = "Invoice to"
uo_invoice uo_invoice
end type
on tabpage_invoice.create
this.uo_invoice=create uo_invoice
this.Control[]={this.uo_invoice}
end on
on tabpage_invoice.destroy
destroy(this.uo_invoice)
end on
type uo_invoice from u_address within tabpage_invoice
integer X = 32
integer Y = 32
integer TabOrder = 10
end type
on uo_invoice.destroy
call u_address::destroy
end on
type st_day from statictext within w_order
integer X = 64
integer Y = 752
integer Width = 336
integer Height = 64
string Text = "&Deliver on:"
end type
type em_day from editmask within w_order
integer X = 416
integer Y = 736
integer Width = 360
integer Height = 88
integer TabOrder = 50
MaskDataType MaskDataType = DateMask!
string Mask = "mm/dd/yyyy"
end type
type rb_post from radiobutton within w_order
integer X = 128
integer Y = 936
integer Width = 560
integer Height = 72
integer TabOrder = 60
string Text = "&By post"
boolean Checked = true
end type
type rb_fetch from radiobutton within w_order
integer X = 736
integer Y = 936
integer Width = 800
integer Height = 72
integer TabOrder = 70
string Text = "The customer &fetches it"
end type
type gb_delivery from groupbox within w_order
integer X = 64
integer Y = 856
integer Width = 1592
integer Height = 200
string Text = "Delivery"
end type
type st_remarks from statictext within w_order
integer X = 64
integer Y = 1120
integer Width = 336
integer Height = 64
string Text = "&Remarks:"
end type
type mle_remarks from multilineedit within w_order
integer X = 416
integer Y = 1104
integer Width = 1240
integer Height = 240
integer TabOrder = 80
boolean VScrollBar = true
boolean IgnoreDefaultButton = true
end type
type cbx_gift from checkbox within w_order
integer X = 416
integer Y = 1376
integer Width = 800
integer Height = 72
integer TabOrder = 90
string Text = "&Wrap as a gift"
end type
