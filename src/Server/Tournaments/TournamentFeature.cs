namespace Quillfern.Server.Tournaments;

/// <summary>Tables where a cup is played for.</summary>
public sealed class TournamentFeature(Services services) : Feature
{
    public override string Name => "tournaments";

    public override IReadOnlyList<string> Storage => TournamentStore.Storage;

    public override void Begin() => services.Floor.Catalogue.Offer([.. SitNGoKind.All, new SpinAndPlayKind()]);
}
