$KVExportHeader$w_controls.srw
forward
global type w_controls from window
end type
type p_lake from picture within w_controls
end type
type st_title from statictext within w_controls
end type
type st_about from statictext within w_controls
end type
type shl_way from statichyperlink within w_controls
end type
type phl_help from picturehyperlink within w_controls
end type
type r_map from rectangle within w_controls
end type
type ln_road from line within w_controls
end type
type ov_lake from oval within w_controls
end type
type rr_house from roundrectangle within w_controls
end type
type st_name from statictext within w_controls
end type
type sle_name from singlelineedit within w_controls
end type
type st_day from statictext within w_controls
end type
type em_day from editmask within w_controls
end type
type st_nights from statictext within w_controls
end type
type htb_nights from htrackbar within w_controls
end type
type rb_train from radiobutton within w_controls
end type
type rb_car from radiobutton within w_controls
end type
type cbx_breakfast from checkbox within w_controls
end type
type gb_guest from groupbox within w_controls
end type
type ddlb_room from dropdownlistbox within w_controls
end type
type ddplb_meal from dropdownpicturelistbox within w_controls
end type
type lb_boat from listbox within w_controls
end type
type plb_extras from picturelistbox within w_controls
end type
type gb_room from groupbox within w_controls
end type
type vtb_wind from vtrackbar within w_controls
end type
type vpb_water from vprogressbar within w_controls
end type
type vsb_depth from vscrollbar within w_controls
end type
type st_weather from statictext within w_controls
end type
type gb_weather from groupbox within w_controls
end type
type tv_places from treeview within w_controls
end type
type lv_days from listview within w_controls
end type
type rte_notes from richtextedit within w_controls
end type
type mle_wishes from multilineedit within w_controls
end type
type hsb_price from hscrollbar within w_controls
end type
type hpb_booked from hprogressbar within w_controls
end type
type gr_guests from graph within w_controls
end type
type pb_help from picturebutton within w_controls
end type
type cb_ok from commandbutton within w_controls
end type
type cb_cancel from commandbutton within w_controls
end type
end forward
global type w_controls from window
integer Width = 2720
integer Height = 2560
string Title = "A Week at the Lake"
p_lake p_lake
st_title st_title
st_about st_about
shl_way shl_way
phl_help phl_help
r_map r_map
ln_road ln_road
ov_lake ov_lake
rr_house rr_house
st_name st_name
sle_name sle_name
st_day st_day
em_day em_day
st_nights st_nights
htb_nights htb_nights
rb_train rb_train
rb_car rb_car
cbx_breakfast cbx_breakfast
gb_guest gb_guest
ddlb_room ddlb_room
ddplb_meal ddplb_meal
lb_boat lb_boat
plb_extras plb_extras
gb_room gb_room
vtb_wind vtb_wind
vpb_water vpb_water
vsb_depth vsb_depth
st_weather st_weather
gb_weather gb_weather
tv_places tv_places
lv_days lv_days
rte_notes rte_notes
mle_wishes mle_wishes
hsb_price hsb_price
hpb_booked hpb_booked
gr_guests gr_guests
pb_help pb_help
cb_ok cb_ok
cb_cancel cb_cancel
end type
global w_controls w_controls
on w_controls.create
this.p_lake=create p_lake
this.st_title=create st_title
this.st_about=create st_about
this.shl_way=create shl_way
this.phl_help=create phl_help
this.r_map=create r_map
this.ln_road=create ln_road
this.ov_lake=create ov_lake
this.rr_house=create rr_house
this.st_name=create st_name
this.sle_name=create sle_name
this.st_day=create st_day
this.em_day=create em_day
this.st_nights=create st_nights
this.htb_nights=create htb_nights
this.rb_train=create rb_train
this.rb_car=create rb_car
this.cbx_breakfast=create cbx_breakfast
this.gb_guest=create gb_guest
this.ddlb_room=create ddlb_room
this.ddplb_meal=create ddplb_meal
this.lb_boat=create lb_boat
this.plb_extras=create plb_extras
this.gb_room=create gb_room
this.vtb_wind=create vtb_wind
this.vpb_water=create vpb_water
this.vsb_depth=create vsb_depth
this.st_weather=create st_weather
this.gb_weather=create gb_weather
this.tv_places=create tv_places
this.lv_days=create lv_days
this.rte_notes=create rte_notes
this.mle_wishes=create mle_wishes
this.hsb_price=create hsb_price
this.hpb_booked=create hpb_booked
this.gr_guests=create gr_guests
this.pb_help=create pb_help
this.cb_ok=create cb_ok
this.cb_cancel=create cb_cancel
this.Control[]={this.p_lake,&
this.st_title,&
this.st_about,&
this.shl_way,&
this.phl_help,&
this.r_map,&
this.ln_road,&
this.ov_lake,&
this.rr_house,&
this.st_name,&
this.sle_name,&
this.st_day,&
this.em_day,&
this.st_nights,&
this.htb_nights,&
this.rb_train,&
this.rb_car,&
this.cbx_breakfast,&
this.gb_guest,&
this.ddlb_room,&
this.ddplb_meal,&
this.lb_boat,&
this.plb_extras,&
this.gb_room,&
this.vtb_wind,&
this.vpb_water,&
this.vsb_depth,&
this.st_weather,&
this.gb_weather,&
this.tv_places,&
this.lv_days,&
this.rte_notes,&
this.mle_wishes,&
this.hsb_price,&
this.hpb_booked,&
this.gr_guests,&
this.pb_help,&
this.cb_ok,&
this.cb_cancel}
end on
on w_controls.destroy
destroy(this.p_lake)
destroy(this.st_title)
destroy(this.st_about)
destroy(this.shl_way)
destroy(this.phl_help)
destroy(this.r_map)
destroy(this.ln_road)
destroy(this.ov_lake)
destroy(this.rr_house)
destroy(this.st_name)
destroy(this.sle_name)
destroy(this.st_day)
destroy(this.em_day)
destroy(this.st_nights)
destroy(this.htb_nights)
destroy(this.rb_train)
destroy(this.rb_car)
destroy(this.cbx_breakfast)
destroy(this.gb_guest)
destroy(this.ddlb_room)
destroy(this.ddplb_meal)
destroy(this.lb_boat)
destroy(this.plb_extras)
destroy(this.gb_room)
destroy(this.vtb_wind)
destroy(this.vpb_water)
destroy(this.vsb_depth)
destroy(this.st_weather)
destroy(this.gb_weather)
destroy(this.tv_places)
destroy(this.lv_days)
destroy(this.rte_notes)
destroy(this.mle_wishes)
destroy(this.hsb_price)
destroy(this.hpb_booked)
destroy(this.gr_guests)
destroy(this.pb_help)
destroy(this.cb_ok)
destroy(this.cb_cancel)
end on
type p_lake from picture within w_controls
integer X = 64
integer Y = 56
integer Width = 640
integer Height = 400
string PictureName = "Landscape!"
string FlickhintText = "The lake in the evening"
end type
type st_title from statictext within w_controls
integer X = 760
integer Y = 48
integer Width = 1120
integer Height = 104
integer TextSize = -16
integer Weight = 700
string Text = "A Week at the Lake"
end type
type st_about from statictext within w_controls
integer X = 760
integer Y = 176
integer Width = 1080
integer Height = 120
string Text = "Choose the day, the room and what you need on the water. Everything can be changed until the day before."
end type
type shl_way from statichyperlink within w_controls
integer X = 760
integer Y = 400
integer Width = 400
integer Height = 56
string Text = "How to get there"
string URL = "https://example.com/lake"
end type
type phl_help from picturehyperlink within w_controls
integer X = 1728
integer Y = 328
integer Width = 128
integer Height = 128
string PictureName = "Information!"
string FlickhintText = "What is included"
string URL = "https://example.com/help"
end type
type r_map from rectangle within w_controls
long LineColor = 5275728
long FillColor = 9881760
integer X = 1920
integer Y = 56
integer Width = 704
integer Height = 400
end type
type ln_road from line within w_controls
long LineColor = 11589864
integer LineThickness = 12
integer BeginX = 2008
integer BeginY = 416
integer EndX = 2264
integer EndY = 96
end type
type ov_lake from oval within w_controls
long LineColor = 10516544
long FillColor = 14727288
integer X = 2224
integer Y = 120
integer Width = 352
integer Height = 264
end type
type rr_house from roundrectangle within w_controls
long FillColor = 5267664
integer X = 1992
integer Y = 152
integer Width = 136
integer Height = 96
integer CornerHeight = 24
integer CornerWidth = 24
end type
type st_name from statictext within w_controls
integer X = 104
integer Y = 592
integer Width = 176
integer Height = 56
string Text = "Name:"
end type
type sle_name from singlelineedit within w_controls
integer X = 288
integer Y = 580
integer Width = 544
integer Height = 84
integer TabOrder = 10
string Text = "Maria Lind"
end type
type st_day from statictext within w_controls
integer X = 104
integer Y = 704
integer Width = 176
integer Height = 56
string Text = "Arrival:"
end type
type em_day from editmask within w_controls
integer X = 288
integer Y = 692
integer Width = 384
integer Height = 84
integer TabOrder = 20
string Text = "2027-06-14"
MaskDataType MaskDataType = DateMask!
string Mask = "yyyy-mm-dd"
boolean Spin = true
end type
type st_nights from statictext within w_controls
integer X = 104
integer Y = 816
integer Width = 176
integer Height = 56
string Text = "Nights:"
end type
type htb_nights from htrackbar within w_controls
integer X = 272
integer Y = 800
integer Width = 576
integer Height = 128
integer TabOrder = 30
integer MinPosition = 1
integer MaxPosition = 14
integer Position = 7
integer TickFrequency = 1
end type
type rb_train from radiobutton within w_controls
integer X = 288
integer Y = 952
integer Width = 264
integer Height = 64
integer TabOrder = 40
string Text = "By train"
boolean Checked = true
end type
type rb_car from radiobutton within w_controls
integer X = 568
integer Y = 952
integer Width = 248
integer Height = 64
integer TabOrder = 50
string Text = "By car"
end type
type cbx_breakfast from checkbox within w_controls
integer X = 288
integer Y = 1036
integer Width = 544
integer Height = 64
integer TabOrder = 60
string Text = "With breakfast"
boolean Checked = true
end type
type gb_guest from groupbox within w_controls
integer X = 64
integer Y = 504
integer Width = 816
integer Height = 640
string Text = "Guest"
end type
type ddlb_room from dropdownlistbox within w_controls
integer X = 960
integer Y = 580
integer Width = 816
integer Height = 480
integer TabOrder = 70
string Text = "Room with a view"
boolean AllowEdit = true
string Item[] = {"Room with a view","Room to the garden","Attic"}
end type
type ddplb_meal from dropdownpicturelistbox within w_controls
integer X = 960
integer Y = 692
integer Width = 816
integer Height = 480
integer TabOrder = 80
string Text = "Menu of the day"
boolean AllowEdit = true
string Item[] = {"Menu of the day","My own food"}
integer ItemPictureIndex[] = {1,2}
string PictureName[] = {"Document!","Folder!"}
end type
type lb_boat from listbox within w_controls
integer X = 960
integer Y = 812
integer Width = 392
integer Height = 288
integer TabOrder = 90
string Item[] = {"Canoe","Rowing boat","Sailing boat","Raft"}
end type
type plb_extras from picturelistbox within w_controls
integer X = 1384
integer Y = 812
integer Width = 392
integer Height = 288
integer TabOrder = 100
string Item[] = {"Map","Tools","Diary"}
integer ItemPictureIndex[] = {1,2,3}
string PictureName[] = {"Find!","Tools!","Script!"}
end type
type gb_room from groupbox within w_controls
integer X = 920
integer Y = 504
integer Width = 896
integer Height = 640
string Text = "Room and Boat"
end type
type vtb_wind from vtrackbar within w_controls
integer X = 1904
integer Y = 584
integer Width = 144
integer Height = 512
integer TabOrder = 110
integer MaxPosition = 10
integer Position = 4
integer TickFrequency = 1
TickMarks TickMarks = BothSides!
end type
type vpb_water from vprogressbar within w_controls
integer X = 2104
integer Y = 584
integer Width = 88
integer Height = 512
integer Position = 65
end type
type vsb_depth from vscrollbar within w_controls
integer X = 2248
integer Y = 584
integer Width = 64
integer Height = 512
integer Position = 30
end type
type st_weather from statictext within w_controls
integer X = 2352
integer Y = 584
integer Width = 248
integer Height = 512
string Text = "Wind, warmth of the water, and how deep you want to dive."
end type
type gb_weather from groupbox within w_controls
integer X = 1856
integer Y = 504
integer Width = 768
integer Height = 640
string Text = "Weather"
end type
type tv_places from treeview within w_controls
integer X = 64
integer Y = 1184
integer Width = 560
integer Height = 536
integer TabOrder = 120
string PictureName[] = {"Folder!","Document!"}
end type
type lv_days from listview within w_controls
integer X = 656
integer Y = 1184
integer Width = 1160
integer Height = 536
integer TabOrder = 130
string Item[] = {"Arrival","To the island","Departure"}
integer ItemPictureIndex[] = {1,2,3}
string LargePictureName[] = {"Information!","Question!","Warning!","Stop!"}
end type
type rte_notes from richtextedit within w_controls
integer X = 1856
integer Y = 1184
integer Width = 768
integer Height = 320
integer TabOrder = 140
boolean Init_RulerBar = true
end type
type mle_wishes from multilineedit within w_controls
integer X = 1856
integer Y = 1536
integer Width = 768
integer Height = 184
integer TabOrder = 150
string Text = "A quiet room, please.~r~nAnd a cot."
end type
type hsb_price from hscrollbar within w_controls
integer X = 64
integer Y = 1776
integer Width = 560
integer Height = 64
integer Position = 40
end type
type hpb_booked from hprogressbar within w_controls
integer X = 656
integer Y = 1776
integer Width = 1160
integer Height = 64
integer Position = 70
boolean SmoothScroll = true
end type
type gr_guests from graph within w_controls
integer X = 656
integer Y = 1880
integer Width = 1160
integer Height = 480
grGraphType GraphType = Col3DObjGraph!
long BackColor = 16777215
string Title = "Guests"
grLegendType Legend = AtRight!
end type
on gr_guests.create
TitleDispAttr = create grDispAttr
LegendDispAttr = create grDispAttr
PieDispAttr = create grDispAttr
Series = create grAxis
Series.DispAttr = create grDispAttr
Series.LabelDispAttr = create grDispAttr
Category = create grAxis
Category.DispAttr = create grDispAttr
Category.LabelDispAttr = create grDispAttr
Values = create grAxis
Values.DispAttr = create grDispAttr
Values.LabelDispAttr = create grDispAttr
end on
on gr_guests.destroy
destroy TitleDispAttr
destroy LegendDispAttr
destroy PieDispAttr
destroy Series.DispAttr
destroy Series.LabelDispAttr
destroy Series
destroy Category.DispAttr
destroy Category.LabelDispAttr
destroy Category
destroy Values.DispAttr
destroy Values.LabelDispAttr
destroy Values
end on
type pb_help from picturebutton within w_controls
integer X = 64
integer Y = 2208
integer Width = 152
integer Height = 152
integer TabOrder = 160
string PictureName = "Question!"
string FlickhintText = "Ask for help"
end type
type cb_ok from commandbutton within w_controls
integer X = 1984
integer Y = 2256
integer Width = 304
integer Height = 104
integer TabOrder = 170
string Text = "Book"
boolean Default = true
end type
event clicked;Close(parent)
end event
type cb_cancel from commandbutton within w_controls
integer X = 2320
integer Y = 2256
integer Width = 304
integer Height = 104
integer TabOrder = 180
string Text = "Cancel"
boolean Cancel = true
end type
event clicked;Close(parent)
end event
