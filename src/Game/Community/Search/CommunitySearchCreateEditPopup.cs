using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Community;

public enum CommunitySearchCreateEditState
{
    Search,
    Create,
    Edit,
}

public sealed record CommunityTask(CommunitySearchCreateEditState State) : IPopupArguments<CommunitySearchCreateEditPopup>;

/// <summary>Searches for clubs, founds a club, or edits the player's own club.</summary>
public sealed class CommunitySearchCreateEditPopup : BasePopup<CommunityTask>, IIntroduced
{
    /// <summary>Explains to players without a club how to find one. Players who have a club only look around.</summary>
    public TipId? Introduction => Arguments.State == CommunitySearchCreateEditState.Search && !CommunityManager.Instance.UserInCommunity
        ? TipId.CommunityJoinCommunity : null;

    protected override Node Build() => new PopupPanel(Title, Hide)
    {
        Size = new Vector2(1440, 900),
        Y = -16,
        Content =
        {
            new RoundButton("ui/btn_round_blue", "icons/back", Hide, 112) { Name = "BackButton", Position = new Vector2(-698, 428) },
            new RoundButton("ui/btn_round_blue", "icons/help", static () => PopupManager.Instance.Show<CommunityTutorialPopup>(), 112)
            { Name = "ClubHelpButton", Position = new Vector2(-576, 428) },
            Arguments.State == CommunitySearchCreateEditState.Search
                ? new SearchSection()
                : new CreateEditSection(isNew: Arguments.State == CommunitySearchCreateEditState.Create, Hide),
        },
    };

    private Text Title => Arguments.State switch
    {
        CommunitySearchCreateEditState.Search => Text.Key("LOOK_AROUND"),
        CommunitySearchCreateEditState.Create => Text.Key("CREATE_COMMUNITY"),
        _ => Text.Key("EDIT_CLUB"),
    };
}
