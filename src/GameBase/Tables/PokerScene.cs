using Quillfern.Engine;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Tables;

/// <summary>The scene with the open tables.</summary>
public static class PokerScene
{
    public static Engine.Scene Scene => new(SceneNames.POKER_SCENE, Build,
    [
        .. TableLook.Cloths(WindowShape.IsTall), TableLook.Rail(WindowShape.IsTall), "table/rug", "table/card_slot", "table/shoe", "table/stake",
        TableBackdrop.Garden, TableBackdrop.Corner, "scenes/garden_lantern", "ui/seat_free",
        .. ((string[])["dealer", "avatars", "cards", "chips"]).SelectMany(Stage.Current.Host.Pictures.In),
        // Pictures that are needed when the first hand is won.
        "fx/ribbon", "shop/ribbon", "fx/rays", "fx/card_glow", "fx/card_outline", "fx/spark", "fx/leaf",
    ])
    {
        IsComplete = static () =>
            GamesController.Instance is { IsPlaying: false } or { Active.Table.IsEntered: true } || PopupManager.Instance.TopInSight is not null,
    };

    private static Node Build()
    {
        var holder = new PokerGamesHolder(new TableBackdrop());
        GamesController.Instance.Holder = holder;
        var isLesson = false;
        return new Node
        {
            Content =
            {
                holder,
                new TablePlaces(Features.Bring(static feature => feature.AtTables), static () => GamesController.Instance.Active is { Table.IsUserToAct: true })
                {
                    // The picture of the last table stays until the scene changes.
                    IsAway = () => isLesson = GamesController.Instance.Active?.Tournament.IsTutorial ?? isLesson,
                },
                new MultiTableSelector(),
                new TableTools(ExternalCommunicationManager.Instance.Reachability),
            },
        };
    }
}
