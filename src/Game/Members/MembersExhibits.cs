using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Accounts;
using Quillfern.Game.Accounts.Age;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Members;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Members;

public static class MembersExhibits
{
    private static readonly ChooseAccountData[] m_Two =
    [
        new() { UserID = 1, NickName = "Thistledown", Level = 27, Chips = 1_284_350, LastTimePlayed = 1_782_000_000, AvatarURL = "art/avatars/avatar_12_wolf" },
        new() { UserID = 2, NickName = "Thistle", Level = 9, Chips = 62_400, LastTimePlayed = 1_773_500_000, AvatarURL = "art/avatars/avatar_10_cat" },
    ];

    public static IReadOnlyList<Exhibit> All { get; } =
    [
        Popup("EmailLoginPopup",
            ("Writing", static popups => popups.Show(new EmailLogin("thistledown@example.org"))),
            ("Wrong", static popups =>
            {
                popups.Show(new EmailLogin("thistledown@example.org"));
                popups.AddComponent(new RunOnStart(static () => AuthenticationEvents.OnUserLoginFailed.Raise(EmailRefusals.INCORRECT, 0)));
            }),
            ("Changed", static popups =>
                popups.Show(new EmailLogin("thistledown@example.org") { Refusal = EmailRefusals.CHANGED, RefusalTime = 1_795_000_000 })),
            ("Forgotten", static popups => popups.Show(new EmailLogin("thistledown@example.org", HasForgotten: true)))),
        Popup("EmailRegistrationPopup",
            ("Writing", static popups => popups.Show(new EmailRegistration())),
            ("Taken", static popups =>
            {
                popups.Show(new EmailRegistration("marigold@example.org"));
                popups.AddComponent(new RunOnStart(static () => AuthenticationEvents.OnUserRegisterFailed.Raise(EmailRefusals.ALREADY_USED)));
            })),
        Popup("ConnectAccountPopup",
            ("Guest", static popups => ShowSigning(popups, gift: 10_000)),
            ("Without a gift", static popups => ShowSigning(popups, gift: 0))),
        Popup("ChooseAccountPopup",
            ("Two accounts", static popups => popups.Show(new ProfileChoice(m_Two, ""))),
            ("Kept", static popups => popups.Show(new ProfileChoice(m_Two, "", 1_813_500_000)))),
        Popup("SignedPopup",
            ("Signed", static popups => popups.Show(new Signed("thistledown@example.org", Reward.Preview(Prize.Chips(10_000))))),
            ("Without a gift", static popups => popups.Show(new Signed("thistledown@example.org", null))),
            ("Social network", static popups => popups.Show(new Signed("", Reward.Preview(Prize.Chips(10_000)))))),
        Popup("DeletionPopup", ("Sure", static popups => popups.Show(new DeletionQuestion(static () => { })))),
        Popup("InputConfirmationPopup", ("Typing", static popups => popups.Show(new ConfirmInput(
            Text.Key("CONFIRM_DELETION"),
            Text.Key("DELETE_ACCOUNT_LAST_WORD"),
            Text.Key("DELETE_ACCOUNT_TYPE_DELETE_INFO"),
            "DELETE",
            Text.Key("DELETE"),
            Text.Key("STAY"),
            "account/suitcase",
            static () => Task.CompletedTask)))),
        Popup(
            "FarewellPopup",
            ("Asked for", static popups => popups.Show(new Farewell(1_800_000_000, false))),
            ("By e-mail", static popups => popups.Show(new Farewell(1_800_000_000, true)))),
        Popup(
            "PendingDeletionPopup",
            ("Coming back", static popups => popups.Show(new PendingDeletion(TimeManager.Instance.GetLongServerTimeSeconds() + 2_500_000, static () => { }))),
            ("Guest", static popups =>
                popups.Show(
                    new PendingDeletion(TimeManager.Instance.GetLongServerTimeSeconds() + 2_500_000, static () => { }, static () => Task.CompletedTask)))),
        Popup("GuestChoicePopup", ("Two guests", static popups => popups.Show(new GuestChoice([new("", 1001), new("", 1014)], static _ => { })))),
        Popup("AgeVerificationPopupNew", ("Nothing yet", static popups => popups.Show(new AgeQuestion(static () => { })))),
        Popup("ChangeNamePopup", ("Writing", static popups => popups.Show<ChangeNamePopup>()), ("Unknown letters", static popups =>
        {
            popups.Show<ChangeNamePopup>();
            popups.Find<TextField>().First().Value = "李小龙";
        }), ("Long name", static popups =>
        {
            popups.Show<ChangeNamePopup>();
            popups.Find<TextField>().First().Value = "Zoé Müller-Lüdenheid";
        })),
    ];

    private static void ShowSigning(PopupLayer popups, long gift)
    {
        ConnectAccountManager.Instance.SigningGift = gift;
        popups.Show<ConnectAccountPopup>();
    }

    private static Exhibit Popup(string name, params (string State, Action<PopupLayer> Show)[] states) =>
        new(name, static () =>
            new Node { Stretch = 0, Content = { new Backdrop(), new PopupLayer() } }, [.. states.Select(static state => new ExhibitState(state.State, node =>
        {
            UserManager.Instance.Information = new UserInformation { UserID = 1, Name = "Thistledown", Level = 27, Chips = 1_284_350 };
            state.Show(node.Find<PopupLayer>().First());
        }))]);
}
