/*
 * Lists the requests that a player can make from the lobby, in clubs and at a table, each with the
 * steps that lead up to it. An errand names the request, the button that sends it and an action
 * that brings server and game to the point where that button can be pressed. These actions set the
 * server's state with switches, open popups or click through the game, and wait until the result
 * shows. Begin must have run first, since it sets the player's number that they use. Many errands
 * build on what earlier ones left behind, so their order matters.
 */
using Quillfern.Engine;
using Quillfern.Game.Bailout;
using Quillfern.Game.Boardwalk;
using Quillfern.Game.Boardwalk.Collection;
using Quillfern.Game.Boardwalk.Street;
using Quillfern.Game.CatchingUp;
using Quillfern.Game.Chat;
using Quillfern.Game.Community;
using Quillfern.Game.Coupons;
using Quillfern.Game.Cups;
using Quillfern.Game.Friends;
using Quillfern.Game.GiftTrain;
using Quillfern.Game.Items;
using Quillfern.Game.LuckyDice;
using Quillfern.Game.Missions;
using Quillfern.Game.News;
using Quillfern.Game.Notices;
using Quillfern.Game.Profiles;
using Quillfern.Game.Shop.Stamps;
using Quillfern.Game.Wheels;
using Quillfern.GameBase.Lobby;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Community;
using Quillfern.Protocol.Friends;
using Quillfern.Protocol.GiftTrain;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.LuckyDice;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Villagers;
using Quillfern.Shared;

namespace Quillfern.Weather;

/// <summary>Everything that a player can ask of the server from the lobby.</summary>
internal sealed partial class Losses
{
    private static MissionController Daily => MissionCollectionManager.Instance.Daily;

    /// <summary>
    /// The order carries state from one errand to the next: the tower is started, climbed and then
    /// cashed out, and a villager is muted before being un-muted. The bailout stands last because
    /// it cuts the player's chips to 1000, which errands at a table could feel. Every access builds
    /// new errands, but they share the fields of this class.
    /// </summary>
    private IEnumerable<Errand> Errands =>
    [
        new("mission/claim", "ClaimButton", () =>
        {
            // Takes a mission that is still open and fills it up without claiming it, so that the
            // claim is left to the button. First throws if no such mission remains.
            Finish(Daily.Missions.First(static mission => !mission.IsClaimable && !mission.IsClaimed));
            Click("MissionsButton");
        }),
        new("achievement/claim-achievement", "Chest1", () =>
        {
            while (!Daily.CanClaimReward) Claim(Daily.Missions.First(static mission => !mission.IsClaimed));
            // The loop before this has claimed missions one after another until the chest can be
            // opened. If all were claimed and the chest still stayed shut, First would throw
            // instead of looping forever.
            Click("MissionsButton");
        }),
        new("achievement/claim-blitz-achievement", "HuntButton", () =>
        {
            // A hunt must be running, or this fails on null. The hunt's missions are claimed here
            // until it is completed, so only the reward for the whole hunt is left for the button.
            var hunt = MansionHunts.Instance.Current!;
            while (!hunt.IsCompleted) Claim(hunt.Missions.First(static mission => !mission.IsClaimed));
            Click("HuntDogButton");
        }),
        new("game-event/reset-blitz-progress", "HuntButton", () =>
        {
            Click("MissionsButton");
            Click(MansionHunts.Instance.Controllers[0].Name);
            // The errand before this presses a button of the same name to claim the hunt. Waiting
            // for Replay makes sure that the button is pressed only once the hunt can be started
            // over.
            Until(() => Shows("Replay"), "the way back", 20);
        }) { ChangesNothing = true },
        new("gift-calendar/claim", "CalendarMain", () =>
        {
            Turn("""{"switch":"calendar","userId":USER,"days":14,"startedDaysAgo":0,"progress":{"1":20} }""");
            Click("CalendarButton");
        }),
        new("gift-calendar/claim-bonus-reward", "YesButton", () =>
        {
            // Builds the progress of days 1 to 9 as the inside of a JSON object:
            // "1":1000000,"2":1000000 and so on up to "9":1000000.
            var done = string.Join(',', Enumerable.Range(1, 9).Select(static day => $"\"{day}\":1000000"));
            Turn($$"""{"switch":"calendar","userId":USER,"days":14,"startedDaysAgo":14,"progress":{ {{done}} } }""");
            var calendar = Game.GiftCalendar.EventCalendarManager.Instance;
            // Opens five doors through the manager, not by clicks, and waits for each before
            // asking for the next. The bonus reward is then what remains to be claimed with the
            // button.
            foreach (var day in calendar.EventCalendarData!.Events.Take(5))
            {
                _ = calendar.ClaimCalendarDay(day);
                Until(() => day.IsClaimed, "an open door", 30);
            }
            PutNewsAway();
            Click("CalendarButton");
            Click("GoldenDoors");
            Click("CalendarMain");
        }),
        new("LeagueChallenge/claim-league-challenge-chest", "OpenLeagueChestButton", () =>
        {
            Turn("""{"switch":"league","userId":USER,"leagueIndex":0,"rankIndex":1,"points":3,"chestPoints":200}""");
            PutNewsAway();
            Click("LeagueButton");
        }),
        new("piggy-bank/break-piggy-bank", "YesButton", () =>
        {
            Turn("""{"switch":"vault","userId":USER,"value":9000,"level":1}""");
            Give(ItemIds.VAULT_KEY);
            Click("VaultButton");
            Click("UseKeyButton");
        }),
        new("BonusSpin/do-spin", "SpinButton", () => Click("WheelButton")),
        new("BonusCollect/collect-bonus", "CollectChips", () => Click("FreeChips")),
        new("tower/start-round", "TowerMain", () =>
        {
            // Each of the five lists under "safe" holds only 0, and the next errand picks
            // TowerCard0. The round therefore survives that pick and can still be cashed out by
            // the errand after it.
            Turn("""{"switch":"tower","userId":USER,"safe":[[0],[0],[0],[0],[0]]}""");
            OpenTower();
            Click("Stake200");
        }),
        new("tower/select-tile", "TowerCard0", OpenTower) { ChangesNothing = true },
        new("tower/cash-out", "TowerMain", OpenTower),
        new("boardwalk/throw-dice", "RollButton", () => Click("BoardButton")),
        new("boardwalk/choose-localisation", "SelectButton", () =>
        {
            Click("MenuButton");
            Click("gear");
            Click("BOARD_PLACE");
            Click("snowpeak");
        }) { ChangesNothing = true },
        new("boardwalk/upgrade-tile", "BuildButton", HoldStreet)
        {
            IsKnown = () => BoardwalkManager.Instance.BoardwalkData!.UpgradeProgress == (int)Ledger["board"]!["upgrades"]!,
        },
        new("item/open-card-pack", "UseButton", () => OpenCupboard(ItemIds.CLASSIC_CARD_PACK)),
        new("boardwalk/throw-paid-dice", "DeluxeRollButton", () =>
        {
            Give(ItemIds.JADE_DICE);
            Click("BoardButton");
            Wait(1);
            Click("Deluxe_jade");
            Wait(3);
            // A new player's first press only claims the free dice. The second press opens the board on which deluxe dice are rolled.
            if (Reachable("DeluxeRollButton") is null) Click("Deluxe_jade");
        }),
        new("boardwalk/upgrade-board", "YesButton", () =>
        {
            // Changes the board on the server and then starts the game again, so that it loads the
            // new levels. The clicks need the lobby to be reached and the news to be out of the
            // way first.
            Order("""{"switch":"board","userId":USER,"allLevels":5,"position":9}""");
            StartGame();
            UntilLobby();
            PutNewsAway();
            Click("BoardButton");
            Click("BoardProgress");
            Click("PrestigeButton");
        }),
        new("BonusSpin/consume-token", "SpinButton", () =>
        {
            Give(ItemIds.SPIN_TOKEN);
            // The spin must not win another token, or the player would have as many tokens as before.
            Order("""{"switch":"wheel","userId":USER,"slice":1}""");
            PopupManager.Instance.Show(SpinningWheelManager.Instance.GetSpinningWheelItem(ItemManager.Instance.GetItemData(ItemIds.SPIN_TOKEN)!)!);
        }),
        new("user/get-credentials-jwt", "TAKE_A_BREAK", () =>
        {
            Click("MenuButton");
            Click("gear");
        }) { ChangesNothing = true },
        new("item/open-chest", "UseButton", () => OpenCupboard(ItemIds.DIAMOND_CHEST)),
        new("item/use-item", "UseButton", () => OpenCupboard(ItemIds.XP_BOOSTER)),
        new("item/use-scratch-coin", "UseButton", () => OpenCupboard(ItemIds.CLASSIC_SCRATCH_COIN)),
        new("item/buy-item", "BuyItemButton", () =>
        {
            PopupManager.Instance.Show(new CollectionToSee(AppearanceTypes.EMOTICON));
            // Only an emoticon that the player doesn't own can be bought, so the first missing one
            // is chosen. First throws if the player already has them all.
            var missing = ItemCollection.OfUser(AppearanceTypes.EMOTICON).Items.First(static item => !InventoryManager.Instance.IsItemOwned(item.ItemId));
            Click(missing.LanguageKeyName);
            Click("GetButton");
        }),
        new("user/select-avatar", "SelectButton", () =>
        {
            Click("ProfileHUDButton");
            Click("OwnFaceButton");
            Click("AVATAR_24");
        }) { ChangesNothing = true },
        new("PaymentLog/log-payment", "PayButton", () =>
        {
            Turn("""{"switch":"store","userId":USER,"cents":100000}""");
            Click("MoreButton");
            Click("Buy1003");
        }),
        new("user/buy-unlock", "YesButton", () =>
        {
            // A table can be locked without having a price. Only one with a price above zero can
            // be bought open, so both conditions are needed.
            var locked = TournamentManager.Instance.Tournaments.First(static table => table.Locked && table.Template.UnlockPrice > 0);
            PopupManager.Instance.Show(new CupOffer(locked));
            Click("BuyUnlockButton");
        }),
        new("achievement/claim-achievement", "ClaimStampCard", () =>
        {
            // Writes five stamps straight into the database, replacing any row the player has. The
            // game is started again afterwards to load them. The claim is known to have worked
            // when the card is back at 0 stamps.
            Server.Ask(server => server.Database.Execute($"INSERT OR REPLACE INTO stamp_card (account, stamps) VALUES ({m_Player}, 5)"));
            StartGame();
            UntilLobby();
            PutNewsAway();
            PopupManager.Instance.Show<StampCardPopup>();
        }) { IsKnown = static () => StampCardManager.Instance.StampCardData.StampsEarned == 0 },
        new("rolling-offer/claim", "TakeFront", () =>
        {
            RollingOffersManager.Instance.OpenPopup();
            // Remembers how many wagons are unclaimed before the request. The claim counts as
            // known when there is exactly one fewer, for example 5 after 6.
            m_Wagons = Train.Unclaimed;
            var front = $"TakeWagon{Train.FirstUnclaimed!.Index}";
            Until(() => Reachable(front) is not null, front, 20);
            // The front wagon's button is named after its index, which changes with every claim.
            // It gets a fixed name here, since the errand has to name its button before the index
            // is known.
            Reachable(front)!.Name = "TakeFront";
        }) { IsKnown = () => Train.Unclaimed == m_Wagons - 1 },
        new("bonus-meter/bonus-meter-target-claim", "", () =>
        {
            while (!Train.BonusMeter.IsClaimable)
            {
                // Claims wagons through the controller until the bonus meter is full. Each claim
                // must be completed before the next, because FirstUnclaimed is read again in every
                // round.
                var claim = RollingOffersManager.Instance.GetActiveController()!.ClaimOffer(Train.FirstUnclaimed!, withAdvert: false);
                Until(() => claim.IsCompleted, "a wagon", 20);
            }
        })
        {
            // There is no button to press here. Opening the offer with a full meter is what sets
            // off the claim, and the meter no longer being claimable shows that the game knows of
            // it.
            Happen = static () => RollingOffersManager.Instance.OpenPopup(),
            IsKnown = static () => !Train.BonusMeter.IsClaimable,
        },
        new("announcement/get-list", "", () =>
        {
            Order($$"""{"switch":"event","kind":"{{GameEventKinds.ROLLING_PARTY}}","startsIn":6,"seconds":600}""");
            // Taken right after the order, so the event starts later than this. If it is 1000, the
            // event starts at about 1006, the watch below ends once the clock shows 1008, and the
            // article counts as new because 1006 is greater than 1000.
            m_Paper = Server.Now.ToUnixTimeSeconds();
            CatchUpManager.Instance.Ask();
        })
        {
            Happen = () => Watch(() => Server.Now.ToUnixTimeSeconds() > m_Paper + 7, 20),
            ChangesNothing = true,
            IsKnown = () => AnnouncementManager.Instance.Announcements.Any(news => news.StartTime > m_Paper),
        },
        new("coupon/redeem-coupon", "RedeemButton", () =>
        {
            PopupManager.Instance.Show<RedeemCouponPopup>();
            Fill("Code", "FERN-LEAF");
        }),
        new("notification/accept-request", "TakeAllButton", () =>
        {
            Turn("""
                {"switch":"notice","userId":USER,"notification":{"type":"custom_gift","request":{"rewardType":"chips","rewardValue":700,"rewardAmount":1} } }
                """);
            Click("LetterBoxButton");
        }),
        new("notification/delete-notification", "PutAwayButton", () =>
        {
            Turn("""{"switch":"notice","userId":USER,"notification":{"type":"team_declined","userParams":{"team_name":"Hedge Club"} } }""");
            Click("LetterBoxButton");
        }),
        new("notification/send-friend-request", "MainTool", () => OpenProfile(Villager.All[20].Id)) { ChangesNothing = true },
        new("user/delete-friend", "YesButton", () =>
        {
            // A friend can only be deleted if there is one, so the friendship is made on the
            // server first. The errands around this use other villagers, so that they don't
            // disturb one another.
            Turn($$"""{"switch":"friend","userId":USER,"friendId":{{Villager.All[3].Id}}}""");
            OpenProfile(Villager.All[3].Id);
            Click("MainTool");
        }),
        new("user/mute", "YesButton", () =>
        {
            OpenProfile(Villager.All[4].Id);
            Click("muteButton");
        }),
        new("user/un-mute", "YesButton", () =>
        {
            // The same steps as for muting, on the same villager. They only lead to un-muting
            // because the errand before has muted villager 4, so the two must stay in this order.
            OpenProfile(Villager.All[4].Id);
            Click("muteButton");
        }),
        new("user/report-user", "SPAM", () =>
        {
            OpenProfile(Villager.All[5].Id);
            Click("warningButton");
        }) { ChangesNothing = true },
        new(PrivateChatCommands.SEND, "SendButton", () =>
        {
            Turn($$"""{"switch":"friend","userId":USER,"friendId":{{Villager.All[6].Id}}}""");
            PopupManager.Instance.Show(new ChatOpening(MessagingManager.Instance.GetChat(Villager.All[6].Id, Channel.Private)));
            Fill("ChatField", "Shall we play?");
        }) { Answer = PrivateChatCommands.RECEIVED, ChangesNothing = true },
        new(LuckyDiceCommands.ROLL, "DicePlay", () =>
        {
            PopupManager.Instance.Show<LuckyDicePopup>();
            for (var i = 0; i < 3; i++) Click("DiceArea1");
        }) { Answer = LuckyDiceCommands.ROLLED, ChangesNothing = true },
        new(LuckyDiceCommands.ROLL, "DicePlay", () =>
        {
            PopupManager.Instance.Show<LuckyDicePopup>();
            Click("Stake1000");
            Click("DiceArea2");
        }) { Answer = LuckyDiceCommands.ROLLED },
        .. InClubs,
        new("bailout/claim-bailout-chips", "ClaimButton", () =>
        {
            // The bailout is for players who are nearly out of chips, so the balance is lowered
            // before the offer is shown.
            Turn("""{"switch":"account","userId":USER,"chips":1000}""");
            PopupManager.Instance.Show(new BailoutOffer(FreeCurrencyManager.Instance.BailoutLimit));
        }),
    ];

    /// <summary>
    /// Membership carries over between these errands. The first ones need a player without a club,
    /// and SeeClub leaves any club to get there. From CREATE on, the player is a founder, and once
    /// the neighbour has been let in, the errands for rank and kicking have a member to act on.
    /// Promoting must come before kicking, which removes that member.
    /// </summary>
    private IEnumerable<Errand> InClubs =>
    [
        new(CommunityCommands.APPLY, "JoinClubButton", () => SeeClub(CommunityType.InviteOnly)) { Answer = CommunityCommands.APPLIED },
        new(CommunityCommands.REVOKE, "JoinClubButton", () =>
        {
            // A club accepts an applicant after 5 to 20 seconds, so an older application could end before it is taken back.
            if (CommunityManager.Instance.AppliedCommunityId > 0) _ = CommunityManager.Instance.RevokeApplication();
            Until(static () => CommunityManager.Instance.AppliedCommunityId <= 0, "the end of the last application", 20);
            SeeClub(CommunityType.InviteOnly);
            Click("JoinClubButton");
            Until(static () => CommunityManager.Instance.AppliedCommunityId > 0, "the application", 20);
            // The club is closed and opened again after the application has arrived. The same
            // JoinClubButton that sent the application now takes it back.
            PopupManager.Instance.HideAllPopups(closeAll: true);
            PopupManager.Instance.Show(new CommunityToSee(CommunityManager.Instance.AppliedCommunityId));
        }) { Answer = CommunityCommands.REVOKED },
        new(CommunityCommands.JOIN, "JoinClubButton", () => SeeClub(CommunityType.Open)) { Answer = CommunityCommands.JOINED },
        new(CommunityCommands.ACCEPT_INVITE, "AcceptButton", () =>
        {
            LeaveClub();
            var club = Server.Ask(static server => (int)server.Database.Number($"SELECT min(id) FROM club WHERE type = 0"));
            // Say speaks for the neighbour, not for the player. The neighbour joins the club of
            // type 0 with the lowest number and invites the player from there, since the
            // invitation must come from a member.
            Say(CommunityCommands.JOIN, new CommunityRequest { CommunityId = club });
            Say(CommunityCommands.INVITE, new InviteForCommunity { ReceiverId = (int)m_Player });
            Until(static () => ServerNotices.Instance.Of(ClubNotices.INVITE).Count > 0, "the letter", 20);
            PopupManager.Instance.HideAllPopups(closeAll: true);
            Click("LetterBoxButton");
            Until(() => Reachable("AnswerButton") is not null, "the answers", 10);
            // The list of letters is drawn again when they have been read.
            Wait(1);
            Until(() => !IsAsking && Reachable("AnswerButton") is not null, "the answers", 10);
            // The newest letter comes first, and the first of its two buttons declines.
            Stage.Root.Find<Engine.Ui.Button>().Where(static button => button is { Name: "AnswerButton", IsActiveInTree: true }).ElementAt(1).Name =
                "AcceptButton";
        }) { Answer = CommunityCommands.INVITE_ACCEPTED },
        new(CommunityCommands.LEAVE, "YesButton", () =>
        {
            // Makes sure that there is a club to leave. If the errand before has already brought
            // the player into one, this returns at once.
            EnterClub();
            PopupManager.Instance.Show(new CommunityToSee());
            Click("LeaveClubButton");
        }) { Answer = CommunityCommands.LEFT },
        new(CommunityCommands.CREATE, "YesButton", () =>
        {
            // A member can't found a club, so the player leaves first and then gets gold for the
            // founding. The form is filled in by hand here, while FoundClub asks the manager
            // directly.
            LeaveClub();
            Turn("""{"switch":"give","userId":USER,"type":"gold","value":500}""");
            PopupManager.Instance.Show(new CommunityTask(CommunitySearchCreateEditState.Create));
            Fill("NewClubName", $"Lost by {m_Player}");
            Fill("NewClubAbout", "We call back.");
            // The slider is set directly instead of being clicked. The club must be invite-only,
            // because a later errand has the neighbour apply to it and the player decide on the
            // application.
            Stage.Root.Find<OptionsSlider>().Single(static choice => choice.Name == "ClubKinds").SetAsSelected((int)CommunityType.InviteOnly);
            Click("SaveClubButton");
        }) { Answer = CommunityCommands.CREATED },
        new(CommunityCommands.INVITE, "clubButton", () =>
        {
            FoundClub();
            // The neighbour may be in a club since the errand for accepting an invitation. It
            // leaves, so that the player can invite it from its profile.
            BringNeighbour(CommunityCommands.LEAVE);
            OpenProfile(Neighbour.Id);
        }) { Answer = CommunityCommands.INVITED, ChangesNothing = true },
        new(CommunityCommands.EDIT, "SaveClubButton", () =>
        {
            PopupManager.Instance.Show(new CommunityTask(CommunitySearchCreateEditState.Edit));
            // The time makes the text differ from the one saved before, for example "We call back,
            // 18:05:09.", so there is something to save even when the errand is run again.
            Fill("NewClubAbout", $"We call back, {DateTime.UtcNow:HH:mm:ss}.");
        }) { Answer = CommunityCommands.EDITED, ChangesNothing = true },
        new(CommunityCommands.SET_BADGE, "SaveClubButton", () =>
        {
            FoundClub();
            var club = CommunityManager.Instance.UserCommunity!;
            // Chooses the first colour that the banner doesn't have yet. With the current colour,
            // IsKnown would be true before anything was sent.
            m_Dye = CommunityManager.Instance.Config.PartsOf(CommunityBadgePartType.PatternColor)
                .First(dye => dye.PartId != club.Badge.PatternColorId).PartId;
            PopupManager.Instance.Show(new CommunityTask(CommunitySearchCreateEditState.Edit));
            Wait(1);
            // The colours can only be clicked when the game has stopped asking for them. Before
            // that, Find could return null for the chosen one.
            Until(() => !IsAsking, "the parts of banners", 20);
            ClickOn(Stage.Root.Find($"Colour {m_Dye}")!);
        })
        {
            Answer = CommunityCommands.BADGE_SET,
            ChangesNothing = true,
            IsKnown = () => CommunityManager.Instance.UserCommunity?.Badge.PatternColorId == m_Dye,
        },
        new(CommunityCommands.HANDLE_APPLICATION, "LetInButton", () =>
        {
            FoundClub();
            // The neighbour applies to the player's club, which needs the neighbour to be outside
            // any club. The talk room then shows the application with the button that lets it in.
            BringNeighbour(CommunityCommands.APPLY);
            PopupManager.Instance.Show(new CommunityToSee(Room: CommunityRoom.Talk));
        }) { Answer = CommunityCommands.APPLICATION_HANDLED },
        new(CommunityCommands.SAY, "SendButton", () =>
        {
            PopupManager.Instance.Show(new CommunityToSee(Room: CommunityRoom.Talk));
            Fill("ChatField", "Good evening");
        }) { Answer = CommunityCommands.SAID, ChangesNothing = true },
        new(CommunityCommands.CHANGE_RANK, "YesButton", () => ChooseFor("Promote")) { Answer = CommunityCommands.RANK_CHANGED, ChangesNothing = true },
        new(CommunityCommands.KICK, "YesButton", () => ChooseFor("Kick")) { Answer = CommunityCommands.KICKED },
        new("achievement/claim-team-challenge-achievement-community-changes20", "OpenClubChestButton", () =>
        {
            Turn("""{"switch":"clubPoints","userId":USER,"points":100000}""");
            PopupManager.Instance.Show(new CommunityToSee());
        }),
        new(CommunityCommands.CALL_TO_TABLE, "CallClubButton", () =>
        {
            FoundClub();
            SitAndCall();
        }) { Answer = CommunityCommands.SAID, ChangesNothing = true },
        new(FriendEvents.GAME_INVITE, "CallFriendButton", () =>
        {
            // The button for calling a friend needs a friend who is online, so the neighbour is
            // made one before the player sits down.
            Turn($$"""{"switch":"friend","userId":USER,"friendId":{{Neighbour.Id}}}""");
            SitAndCall();
        }) { Answer = NumberedRequest.DONE, ChangesNothing = true },
    ];

    /// <summary>
    /// Read anew at every use, so the counts before and after a claim come from the current offer.
    /// There must be an active offer, or this fails on null.
    /// </summary>
    private static RollingOfferData Train => RollingOffersManager.Instance.GetActiveController()!.Offer;

    /// <summary>The number of wagons with an unclaimed load before the request.</summary>
    private int m_Wagons;

    /// <summary>The colour that the banner should get.</summary>
    private int m_Dye;

    /// <summary>The server's time, in seconds, after which an article counts as new.</summary>
    private long m_Paper;

    /// <summary>Another player who is online.</summary>
    private Neighbour Neighbour
    {
        get
        {
            // One neighbour is made at the first use and then kept, so the player who is invited,
            // let in, promoted and kicked is the same one. Level 8 is enough for the clubs of
            // FoundClub, whose minimum level is also 8.
            if (m_Neighbour is not null) return m_Neighbour;
            m_Neighbour = new(Server);
            Server.Switch($$"""{"switch":"account","userId":{{m_Neighbour.Id}},"level":8}""");
            return m_Neighbour;
        }
    }

    /// <summary>
    /// Null until the property is first read. Use the property, since only that also raises the
    /// level.
    /// </summary>
    private Neighbour? m_Neighbour;

    /// <summary>Starts the game with a new player, since the one before has used up codes, clubs and dice.</summary>
    private void Begin()
    {
        // The game is started twice. The player's number is known only after signing in, and the
        // level, chips and gold are set on the server under that number. The second start lets the
        // game load them.
        StartGame(elsewhere: true);
        SignIn();
        m_Player = User.UserID;
        Server.Switch($$"""{"switch":"account","userId":{{m_Player}},"level":8,"chips":300000,"gold":3000}""");
        StartGame();
        UntilLobby();
        PutNewsAway();
    }

    private void Finish(Mission mission)
    {
        // Sets the progress to exactly the target, then waits until the game has heard of it.
        // Returning sooner would let a claim go out for a mission that the game still takes for
        // unfinished.
        Turn($$"""{"switch":"progress","userId":USER,"missionId":{{mission.MissionId}},"value":{{mission.Target}}}""");
        Until(() => mission.IsClaimable, mission.Title, 20);
    }

    private void Claim(Mission mission)
    {
        // Callers pass a mission that isn't claimed yet. It is filled up only if needed, then
        // claimed without a button, and the news that the reward may bring is put away so that it
        // can't cover the next click.
        if (!mission.IsClaimable) Finish(mission);
        _ = MissionClaims.Instance.Claim(mission);
        Until(() => mission.IsClaimed, "the reward", 20);
        PutNewsAway();
    }

    private void Give(int item) => Turn($$"""{"switch":"give","userId":USER,"itemId":{{item}},"amount":1}""");

    private void OpenCupboard(int item)
    {
        // The item is given first, so the popup opens on something the player owns and its use
        // button can be pressed.
        Give(item);
        PopupManager.Instance.Show(new Belongings(ItemManager.Instance.GetItemData(item)));
    }

    /// <summary>Goes to the first unfinished street, gives the player what its next house costs, and clicks on the street.</summary>
    private void HoldStreet()
    {
        // Looks for the first street that can still be built on. The player gets as many of its
        // cards as the next house requires, and gold, so neither can hold up the building. First
        // throws if all streets are finished.
        var next = BoardwalkManager.Instance.BoardwalkData!.Streets.First(static street => !street.IsMaxLevel);
        Turn($$"""{"switch":"give","userId":USER,"itemId":{{next.ItemID}},"amount":{{next.Current!.CardsRequired}}}""");
        Turn("""{"switch":"give","userId":USER,"type":"gold","value":500}""");
        Click("BoardButton");
        Until(() => Stage.Root.Find<BoardView>().FirstOrDefault() is { IsFree: true }, "the board", 30);
        // Despite its name, this is the view of the whole board. It jumps to the street's index,
        // and the pause lets the view come to rest, since the pixel to click is computed from
        // where the street is then seen.
        var street = Stage.Root.Find<BoardView>().Single();
        street.Jump(next.Index);
        Wait(1);
        ClickAt(Stage.Screen.ToPixels(street.ToWorld(street.Seen(next.Index, 0.6f, -0.7f))));
    }

    /// <summary>
    /// Clicks on the middle of a node that has already been found. Its box is in the node's own
    /// coordinates, so the centre goes to the world and then to pixels.
    /// </summary>
    private void ClickOn(Node node) => ClickAt(Stage.Screen.ToPixels(node.ToWorld(node.Box.Centre)));

    private void OpenTower()
    {
        Click("SideGamesButton");
        Click("SideGame_tower/card_lit");
        Wait(1);
    }

    private void OpenProfile(int player)
    {
        PopupManager.Instance.Show(new PlayerToSee(player));
        // The profile is ready only when its main button can be reached. Clicking on another of
        // its buttons before that could miss.
        Until(() => Reachable("MainTool") is not null, "the profile", 20);
    }

    private void SeeClub(CommunityType type)
    {
        LeaveClub();
        // Of the clubs of this kind, takes the one that asks for the fewest chips, so that the
        // player is most likely to be let in. The player's own club has been left before, since a
        // member couldn't join or apply.
        var club = Server.Ask(server => (int)server.Database.Number($"SELECT id FROM club WHERE type = {(int)type} ORDER BY min_chips LIMIT 1"));
        PopupManager.Instance.Show(new CommunityToSee(club));
    }

    private void EnterClub()
    {
        if (CommunityManager.Instance.UserInCommunity) return;
        SeeClub(CommunityType.Open);
        Click("JoinClubButton");
        Until(static () => CommunityManager.Instance.UserInCommunity, "the club", 20);
        PopupManager.Instance.HideAllPopups(closeAll: true);
    }

    private void FoundClub()
    {
        var (manager, config) = (CommunityManager.Instance, CommunityManager.Instance.Config);
        // A founder keeps the club, so repeated calls cost nothing. After the errand for CREATE,
        // this returns at once with the club from that form.
        if (manager.UserCommunityRank == RankType.Founder) return;
        LeaveClub();
        Turn("""{"switch":"give","userId":USER,"type":"gold","value":500}""");
        var badge = new CommunityBadge(
            config.PartsOf(CommunityBadgePartType.Background).First().PartId,
            config.PartsOf(CommunityBadgePartType.Pattern).First().PartId,
            config.PartsOf(CommunityBadgePartType.PatternColor).First().PartId,
            config.PartsOf(CommunityBadgePartType.Token).First().PartId);
        // The badge takes the first part of each of the four kinds. The club is invite-only, so
        // that the neighbour has to apply.
        _ = manager.CreateCommunity(new()
        {
            Name = $"Found by {m_Player}",
            Description = "We sew.",
            Type = CommunityType.InviteOnly,
            MinimumLevel = 8,
            LocationId = config.Locations[0].CommunityLocationId,
            Badge = badge,
        });
        // LeaveClub has waited until the player was in no club, so being in one now can only mean
        // that the new club exists.
        Until(static () => CommunityManager.Instance.UserInCommunity, "the own club", 20);
        PopupManager.Instance.HideAllPopups(closeAll: true);
    }

    private void LeaveClub()
    {
        // A number of zero or less means that the player is in no club. Without this check, the
        // game would ask to leave a club that isn't there.
        if (CommunityManager.Instance.CommunityID <= 0) return;
        _ = CommunityManager.Instance.LeaveCommunity();
        Until(static () => CommunityManager.Instance.CommunityID <= 0, "the way out", 20);
        PopupManager.Instance.HideAllPopups(closeAll: true);
    }

    /// <summary>
    /// Sends a command for the neighbour about the club that the player is in now, so the player
    /// must have one when this is called.
    /// </summary>
    private void BringNeighbour(string how) => Say(how, new CommunityRequest { CommunityId = CommunityManager.Instance.CommunityID });

    private void ChooseFor(string action)
    {
        PopupManager.Instance.Show(new CommunityToSee(Room: CommunityRoom.Members));
        // The menu is named after the neighbour's number and exists only while the neighbour is a
        // member. The short wait lets the menu open before the action in it is clicked.
        Click($"Menu {Neighbour.Id}");
        Wait(0.5f);
        Click(action);
    }

    /// <param name="game">The table's number; empty for any table.</param>
    private void SitDown(int saloon, string game = "")
    {
        // Exactly one table may belong to the saloon, or Single throws. The player buys in with
        // the least amount allowed, and the method returns only when the seat is taken, so callers
        // can rely on an active game.
        var table = TournamentManager.Instance.Tournaments.Single(table => table.SaloonId == saloon);
        TableStarter.Instance.StartTournament(new TournamentRequest(table, table.MinBuyin, game));
        Until(static () => GamesController.Instance.Active?.Table.Seats.User is not null, "the seat", 30);
    }

    private void SitAndCall()
    {
        SitDown(1002);
        // Everything that the table sends at first must have arrived. Otherwise the loss would cut that, and a message about the connection
        // would cover the button.
        Watch(static () => false, 2);
        PopupManager.Instance.Show(new CallToTable(GamesController.Instance.Active!));
    }
}
