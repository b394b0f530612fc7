using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Server.Social;

namespace Quillfern.Game.Tests.Items;

public sealed class AvatarTests : GameTest
{
    private const string OTTER = "avatars/avatar_24_otter", FROG = "avatars/avatar_23_frog";

    [Fact]
    public void A_new_face_is_seen_everywhere_at_once_and_kept()
    {
        StartGame();
        SignIn();
        Click("ProfileHUDButton");
        Click("OwnFaceButton");
        Click("AVATAR_17");
        // The badger's portrait can't be chosen before the player has won it.
        Assert.Null(Reachable("SelectButton"));
        // The player wins the badger while they are looking at its portrait.
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{ItemIds.AVATARS + 16}},"amount":1}""");
        Until(() => Reachable("SelectButton") is not null, "the badger", 10);
        Click("AVATAR_24");
        Click("SelectButton");
        Until(() => Portraits(OTTER) == 2, "the face in the lobby and in the profile", 5);

        var other = new Face(7, "", 100);
        Stage.Root.Add(other);
        Server.Ask(game =>
        {
            game.Features.Get<SocialFeature>(
                )!.Line.Send((int)User.UserID, ItemCommands.ON_APPEARANCE_CHANGED, new AppearanceUpdateData { UserId = 7, AvatarUrl = "art/" + FROG });
            return true;
        });
        Until(() => Portraits(FROG) == 1, "the other's face", 5);
        Assert.Equal(2, Portraits(OTTER));

        StartGame();
        UntilLobby();
        Assert.Equal(1, Portraits(OTTER));
    }

    private int Portraits(string picture) => Stage.Root.Find<Portrait>().Count(portrait => portrait.IsActiveInTree && portrait.Picture?.Name == picture);
}
