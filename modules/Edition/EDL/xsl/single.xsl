<xsl:stylesheet version="1.0" xmlns:xsl="http://www.w3.org/1999/XSL/Transform" xmlns="http://www.w3.org/1999/xhtml">
  <!-- What the documents with a stylesheet of their own share, beside the templates of all: an older head and ending. -->
  <xsl:template name="single-header">
    <xsl:param name="company" select="$edition/company"/>
    <xsl:param name="address" select="$home-address"/>
    <xsl:param name="deposit"/>
    <div class="company">
      <xsl:call-template name="company">
        <xsl:with-param name="company" select="$company"/>
      </xsl:call-template>
      <xsl:call-template name="single-contract"/>
    </div>
    <div class="tenant">
      <xsl:call-template name="single-tenants"/>
      <xsl:call-template name="whereabouts">
        <xsl:with-param name="floor" select="$home/floorEstate/libelle"/>
        <xsl:with-param name="address" select="$address"/>
      </xsl:call-template>
      <xsl:copy-of select="$deposit"/>
      <xsl:call-template name="lease-dates"/>
      <xsl:call-template name="new-address">
        <xsl:with-param name="details" select="/.."/>
      </xsl:call-template>
      <xsl:call-template name="visit-date"/>
    </div>
    <div class="clear"/>
  </xsl:template>

  <xsl:template name="single-contract">
    <xsl:if test="$agreement">
      <p>Contrat : <xsl:apply-templates select="$agreement/number"/></p>
    </xsl:if>
    <p>Logement : <xsl:apply-templates select="$home/libelle"/></p>
    <p>Type de logement : <xsl:apply-templates select="$home/detail/houseType/label"/></p>
    <xsl:call-template name="fact">
      <xsl:with-param name="label" select="'Montant de dépôt :'"/>
      <xsl:with-param name="value" select="$agreement/lease/depositAmount[. &gt; 0]"/>
    </xsl:call-template>
  </xsl:template>

  <xsl:template name="single-tenants">
    <div class="strong">
      <xsl:apply-templates select="$agreement/mainSignatory/tenant" mode="last-name-first"/>
      <xsl:if test="not($agreement/mainSignatory/tenant)">
        <p>
          <xsl:call-template name="words">
            <xsl:with-param name="first" select="$record/lastName"/>
            <xsl:with-param name="second" select="$record/firstName"/>
          </xsl:call-template>
        </p>
      </xsl:if>
    </div>
    <xsl:apply-templates select="$agreement/cosigners/cosigner/tenant" mode="last-name-first"/>
  </xsl:template>

  <xsl:template match="*" mode="last-name-first">
    <p>
      <xsl:call-template name="words">
        <xsl:with-param name="first" select="civility/abbreviation"/>
        <xsl:with-param name="second" select="nom"/>
        <xsl:with-param name="third" select="prenom"/>
      </xsl:call-template>
    </p>
  </xsl:template>

  <xsl:template name="single-ending">
    <xsl:param name="declaration"/>
    <div class="closing">
      <div class="hold"/>
      <xsl:copy-of select="$declaration"/>
      <p class="sentence">
        <xsl:text>Signatures certifiant exactes les constatations ci-dessus le : </xsl:text>
        <xsl:apply-templates select="$edition/editionDate" mode="date"/>
      </p>
      <div class="side">
        <p>Le titulaire du bail ou son représentant :</p>
        <p class="strong"><xsl:call-template name="holder-name"/></p>
      </div>
      <xsl:call-template name="inspector"/>
      <div class="clear"/>
      <xsl:call-template name="signatures"/>
    </div>
  </xsl:template>

  <!-- A representative is named in full, or not at all. -->
  <xsl:template name="holder-name">
    <xsl:choose>
      <xsl:when test="string($record/tenantRepresentativeFirstName) and string($record/tenantRepresentativeLastName)">
        <xsl:call-template name="representative-name"/>
      </xsl:when>
      <xsl:otherwise><xsl:call-template name="tenant-name"/></xsl:otherwise>
    </xsl:choose>
  </xsl:template>

  <!-- The repairs, with the totals that the report has worked out. -->
  <xsl:template name="single-repairs">
    <xsl:call-template name="repairs">
      <xsl:with-param name="works" select="$edition/visitWorks/visitWork"/>
      <xsl:with-param name="total" select="$edition/allAmount/totalAmount"/>
      <xsl:with-param name="tenant-total" select="$edition/allAmount/tenantAmount"/>
    </xsl:call-template>
  </xsl:template>

  <xsl:template match="visitWork/priceScheduleLine/article/buildingTrade" mode="trade">
    <xsl:apply-templates select="." mode="main-trade"/>
  </xsl:template>

  <!-- What the tenant owes, of the amounts that the words under it were made of, and the signatures. -->
  <xsl:template name="single-debt">
    <xsl:variable name="amounts" select="$edition/allAmount/tenantAmount | $edition/allAmount/keysAmount"/>
    <xsl:call-template name="tenant-total">
      <xsl:with-param name="total" select="sum($amounts) - sum($record/commercialDiscount[string()])"/>
      <xsl:with-param name="discount" select="$record/commercialDiscount[. &gt; 0][$edition/displayCommercialDiscount = 'true']"/>
    </xsl:call-template>
    <xsl:call-template name="single-ending">
      <xsl:with-param name="declaration">
        <xsl:call-template name="debt">
          <xsl:with-param name="words" select="$edition/allAmount/totalTenantPartString"/>
        </xsl:call-template>
      </xsl:with-param>
    </xsl:call-template>
  </xsl:template>
</xsl:stylesheet>
